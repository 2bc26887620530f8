using Lanternloft.UI;
using static Lanternloft.UI.TapticFeedbackType;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class HapticsTests : IDisposable
{
    readonly LogCapture _log = new();
    readonly Motor _motor = new();

    public HapticsTests()
    {
        EngineHost.Options = new HostOptions { Haptics = _motor };
        AndroidHaptics.Start();
        Taptic.Enabled = true;
    }

    public void Dispose()
    {
        Taptic.Enabled = true;
        EngineHost.Options = new HostOptions();
        AndroidHaptics.Start();
        _log.Dispose();
    }

    [Theory]
    [InlineData("CCCCCCC", 33, 3, -1, -1)]
    [InlineData("AAAAAA-", 29, 3, 0, 0)]
    [InlineData("--OOOO-", 25, 1, 0, 0)]
    [InlineData("P-OOOOP", 30, 1, 0, 4)]
    [InlineData("-------", 33, 2, -1, -1)]
    public void A_motor_plays_the_best_that_it_can(string code, params int[] capabilities)
    {
        _motor.Wire = capabilities;

        foreach (TapticFeedbackType type in Enum.GetValues<TapticFeedbackType>()) Taptic.Play(type);

        Assert.Equal(code, Taptic.AndroidTierCode());
        Assert.Equal(Enumerable.Range(1, 7).Where(type => code[type - 1] != '-'), _motor.Played);
        Assert.Equal(_motor.Played.Count > 0, Taptic.IsSupport());
    }

    [Theory]
    [InlineData(33, Success, "tier 1 rank 4, 100 ms gap 0: 1 0 1 60 / 0.7 1")]
    [InlineData(30, Selection, "tier 2 rank 0, 20 ms gap 50: 21 / ")]
    [InlineData(30, Warning, "tier 2 rank 4, 160 ms gap 0: 1 / ")]
    [InlineData(26, Error, "tier 3 rank 4, 168 ms gap 0: 14 170 60 0 14 170 60 0 20 255 / ")]
    [InlineData(25, Heavy, "tier 4 rank 3, 20 ms gap 0: 20 -1 / ")]
    public void Recipes_reach_the_platform_as_numbers(int sdk, TapticFeedbackType type, string defined)
    {
        _motor.Wire = [sdk, 3, -1, -1];

        Assert.True(AndroidHaptics.TryDefine());

        Assert.Equal(defined, _motor.Defined[(int)type]);
    }

    [Fact]
    public void A_motor_that_is_not_ready_is_asked_again_and_a_refused_recipe_is_left_out()
    {
        _motor.Wire = [33, 3];
        Assert.False(Taptic.IsSupport());

        (_motor.Wire, _motor.Refuses) = ([33, 3, -1, -1], Medium);

        Assert.Equal("C-CCCCC", Taptic.AndroidTierCode());
        _log.AssertOnly("Define failed - type=Medium tier=Composition");
    }

    [Fact]
    public void The_switch_silences_the_motor_and_tells_of_every_setting()
    {
        int changes = 0;
        void Count() => changes++;
        _motor.Wire = [33, 3, -1, -1];
        Taptic.Changed += Count;

        Taptic.Enabled = true;
        Assert.True(Taptic.HasSavedPref());
        Taptic.Notification(NotificationFeedback.Warning);
        Taptic.Enabled = false;
        Taptic.Impact(ImpactFeedback.Heavy);

        Taptic.Changed -= Count;
        Assert.Equal(2, changes);
        Assert.Equal([(int)Warning], _motor.Played);
    }

    sealed class Motor : IHaptics
    {
        public int[]? Wire { get; set; }

        public TapticFeedbackType Refuses { get; set; }

        public Dictionary<int, string> Defined { get; } = [];

        public List<int> Played { get; } = [];

        public void Start() { }

        public int[]? Capabilities() => Wire;

        public void Define(int type, int tier, int rank, int lengthMs, int gapMs, int[] ints, float[] floats)
        {
            if (type == (int)Refuses) throw new NotSupportedException();
            string numbers = $"{string.Join(' ', ints)} / {string.Join(' ', floats)}";
            Defined.Add(type, $"tier {tier} rank {rank}, {lengthMs} ms gap {gapMs}: {numbers}");
        }

        public void Play(int type) => Played.Add(type);
    }
}
