using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.Tower;
using Lanternloft.World;
using static Lanternloft.GameRules.CatType;
using static Lanternloft.Tower.CatBubbleUsage;

namespace Lanternloft.Tests.Tower;

[Collection(typeof(SharedState))]
public sealed class CatBubbleManagerTests : IDisposable, ICatBubbleObjectManager, ICatBubbleTapHandler
{
    readonly Stage _stage = new(108, 192);
    readonly LongtakeFlag _longtake = new();
    readonly List<Bubble> _standing = [];
    readonly CatBubbleManager _bubbles;

    public CatBubbleManagerTests() => _bubbles = new(this, this, _longtake, new ScopeCancellation());

    string Seen => string.Join(", ", _standing.Where(bubble => bubble.IsVisible).Select(bubble => bubble.Name).Order());

    [Fact]
    public void The_most_important_bubble_stands_and_the_others_wait_with_their_parameters()
    {
        _bubbles.Reserve(Rock, MissionReqm, 2);
        _bubbles.Reserve(Rock, MissionAccept, 3);
        _bubbles.Reserve(Rock, Chore);
        Assert.Equal("Rock Mission_Regular 3", Seen);

        _bubbles.Remove(Rock, Chore);
        _bubbles.Remove(Rock, MissionAccept);
        Assert.Equal("Rock MissionReqm 2", Seen);

        _standing.Single().OnTap!(Rock);
        Assert.Empty(_standing);
        Assert.False(_bubbles.AnyReserved(Rock));
    }

    [Fact]
    public void A_newer_line_stays_for_its_own_time_and_then_gives_the_offer_back()
    {
        _bubbles.Reserve(Pirate, MissionAccept);
        _bubbles.Say(Pirate, TextForm.Literal("Arr."), 2);
        _stage.Pass(1);
        _bubbles.Say(Pirate, TextForm.Literal("Arr!"), 2);
        _stage.Pass(1.9);
        Assert.Equal("Pirate SpeechBubble 0", Seen);

        _stage.Pass(0.2);
        Assert.Equal("Pirate Mission_Premium 0", Seen);
    }

    [Fact]
    public void A_celebration_hides_all_bubbles_but_those_that_take_it_over()
    {
        List<bool> othersShow = [];
        _bubbles.OthersShowChanged += () => othersShow.Add(_bubbles.OthersShow);
        _bubbles.Reserve(Rock, GiftShopUnlock);
        _bubbles.Reserve(Nerd, Chore);

        using (_longtake.Lock())
        {
            Assert.Equal("", Seen);
            using (_bubbles.OverTake(CatBubbleMask.GiftShopUnlock)) Assert.Equal("Rock Exclamation 0", Seen);
        }

        Assert.Equal("Nerd Ellipsis 0, Rock Exclamation 0", Seen);
        Assert.Equal([false, true], othersShow);
    }

    [Fact]
    public void The_newest_focus_counts_and_a_hold_beats_it()
    {
        _bubbles.Reserve(Rock, Chore);
        _bubbles.Reserve(Nerd, Chore);
        using IDisposable older = _bubbles.Focused(Rock, CatBubbleMask.Chore);

        using (_bubbles.Focused(Nerd, CatBubbleMask.Chore)) Assert.Equal("Nerd Ellipsis 0", Seen);
        Assert.Equal("Rock Ellipsis 0", Seen);
        using (_bubbles.Hidden(CatBubbleMask.Chore)) Assert.Equal("", Seen);
    }

    public void Dispose() => _stage.Dispose();

    ICatBubble ICatBubbleObjectManager.Spawn(CatBubbleTemplateType templateType, CatType cat, byte param, bool active)
    {
        _standing.Add(new Bubble($"{cat} {templateType} {param}") { IsVisible = active });
        return _standing[^1];
    }

    void ICatBubbleObjectManager.Despawn(ICatBubble bubble) => _standing.Remove((Bubble)bubble);

    bool ICatBubbleTapHandler.OnTap(CatType catType, CatBubbleUsage usage) => true;

    sealed class Bubble(string name) : ICatBubble_InteractiveMixIn, ICatSpeechBubble
    {
        public string Name => name;
        public bool IsVisible { get; set; }
        public Action<CatType>? OnTap { get; set; }

        public void SetActive(bool value) => IsVisible = value;

        public void PointOut() { }

        public void Say(TextForm text) { }
    }
}
