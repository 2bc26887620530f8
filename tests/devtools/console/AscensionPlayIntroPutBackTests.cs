using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class AscensionPlayIntroPutBackTests : IDisposable
{
    readonly HomeStage _stage = new(Players.At("AscensionGradePicked Hard G2"));
    readonly AscensionPlayIntroPutBack _putBack;

    public AscensionPlayIntroPutBackTests() => _putBack = _stage.Scopes.Home.Instantiate<AscensionPlayIntroPutBack>();

    PrefStr Pref => _stage.Get<UserPref>().AscensionPlayIntroPutBack;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void What_a_replay_took_comes_back_once_its_last_part_was_seen()
    {
        AscensionPicks picks = _stage.Player.Ascension.Picks;
        List<string> heard = [];
        _stage.Get<GameEventBus>().OnNonogramTrackChanged += track => heard.Add($"{track}");
        _stage.Get<GameEventBus>().OnNonogramAscensionChanged += () => heard.Add("ascension");

        _putBack.Take();
        Assert.StartsWith("a Play Intro run is still to be put back", _stage.RunBare("Ascension_UnlockAllGrades"));
        _stage.Get<PencilMode>().Picks = AscensionPicks.Newb;
        _stage.Player.Ascension.Onboarding = AscensionOnboarding.Intro03Owed;
        Task<bool> waiting = _putBack.PutBackAsync(CancellationToken.None);
        _stage.Step(3);
        Assert.Equal((AscensionPicks.Newb, 0), (_stage.Player.Ascension.Picks, heard.Count));

        _stage.Player.Ascension.Onboarding = AscensionOnboarding.Done;
        Assert.True(_stage.Finish(waiting));
        Assert.Equal(picks, _stage.Player.Ascension.Picks);
        Assert.Equal(["Hard", "ascension"], heard);
        Assert.Equal("", Pref.Value);
    }

    [Fact]
    public void A_cancelled_wait_leaves_it_for_the_next_visit()
    {
        _putBack.Take();
        _stage.Player.Ascension.Onboarding = AscensionOnboarding.Intro03Owed;
        using var left = new CancellationTokenSource();
        Task<bool> waiting = _putBack.PutBackAsync(left.Token);
        left.Cancel();

        Assert.False(_stage.Finish(waiting));
        Assert.NotEqual("", Pref.Value);
    }

    [Theory]
    [InlineData("{")]
    [InlineData("{}")]
    [InlineData("""{"Picks":3}""")]
    public void A_text_that_cannot_be_read_changes_nothing(string text)
    {
        using var log = new LogCapture();
        AscensionPicks picks = _stage.Player.Ascension.Picks;
        Pref.Value = text;
        _putBack.PutBackNow();

        Assert.Equal((picks, ""), (_stage.Player.Ascension.Picks, Pref.Value));
        log.AssertOnly("cannot be read");
    }

    [Theory]
    [InlineData(0, AscensionGrade.G1)]
    [InlineData(3, AscensionGrade.G3)]
    [InlineData(0x0502, AscensionGrade.G2)]
    [InlineData(9, AscensionGrade.G1)]
    public void A_byte_that_holds_no_grade_means_the_first(int bits, AscensionGrade grade) =>
        Assert.Equal(grade, AscensionPlayIntroPutBack.Grade(bits));
}
