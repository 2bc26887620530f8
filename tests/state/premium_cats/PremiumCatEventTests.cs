using Lanternloft.GameRules;
using Lanternloft.State;
using static Lanternloft.GameRules.CatType;
using Kind = Lanternloft.State.PremiumCatEventStateKind;

namespace Lanternloft.Tests.State;

[Collection(typeof(SharedState))]
public sealed class PremiumCatEventTests : IDisposable
{
    static readonly DateTime _june = new(2025, 6, 14, 10, 0, 0, DateTimeKind.Local);

    readonly FixedClock _clock = new("2025-06-14 10:00");
    readonly UserData _player = Players.At("StoryAt 12");

    public void Dispose() => _clock.Dispose();

    [Theory]
    [InlineData(1, "", Snow, 3)]
    [InlineData(2, "", Snow, 3)]
    [InlineData(3, "", Raincoat, 4)]
    [InlineData(4, "", Picnic, 6)]
    [InlineData(5, "", Picnic, 6)]
    [InlineData(6, "", Shark, 8)]
    [InlineData(6, "Shark", Pirate, 8)]
    [InlineData(8, "", Diver, 10)]
    [InlineData(9, "", Diver, 10)]
    [InlineData(10, "", Ghost, 11)]
    [InlineData(11, "", Vampire, 12)]
    [InlineData(12, "", Holiday, 1)]
    [InlineData(11, "Holiday Snow", Vampire, 2)]
    [InlineData(12, "Holiday Snow", Vampire, 2)]
    [InlineData(5, "Picnic", Raincoat, 6)]
    public void Each_month_has_its_cat(int month, string owned, CatType expected, int end)
    {
        Assert.True(Tables.PremiumCatEvent.ResolveOnSale((Month)month, Mask(owned), out PremiumCatEventInfo info, out Month saleEnd));
        Assert.Equal((expected, (Month)end), (info.CatType, saleEnd));
    }

    [Fact]
    public void Who_has_all_cats_is_offered_none()
    {
        Assert.False(Tables.PremiumCatEvent.ResolveOnSale(Month.May, CatUtils.PremiumMask, out _, out _));
        foreach (CatType cat in CatUtils.PremiumMask) _player.CatRepo.DebugAddCat(cat);
        Assert.False(At(_june).ResolveState(out _));
    }

    [Fact]
    public void An_offer_ends_a_second_before_its_last_month_does_and_waits_for_who_shows_it()
    {
        Assert.True(At(_june).ResolveOnSaleCat(out CatType cat, out StandardTime end));
        Assert.Equal((Shark, new DateTime(2025, 7, 31, 23, 59, 59)), (cat, end.ToLocal()));

        UserData newcomer = Players.At("TutorialDone true");
        Assert.False(new PremiumCatEventProvider(Tables.PremiumCatEvent, newcomer, _june).Any(out _));
    }

    [Fact]
    public void A_reserved_cat_holds_back_the_others_until_it_is_here()
    {
        Assert.Equal(Kind.None, At(_june, new(Ghost)).Offered.State);
        _player.CatRepo.DebugAddCat(Ghost);
        Assert.Equal(Kind.OnSale, At(_june, new(Ghost)).Offered.State);
    }

    [Theory]
    [InlineData(9, 7, Kind.Gathering, Vampire)]
    [InlineData(9, 8, Kind.OnSale, Shark)]
    [InlineData(10, 80, Kind.Gathering, Vampire)]
    public void A_gathering_takes_the_place_of_the_offer_for_eight_days_or_until_its_key_is_taken(
        int tokens, int days, Kind kind, CatType cat)
    {
        _player.PremiumCatGathering.Start(Vampire, GameDate.FromLocal(_june));
        _player.PremiumCatGathering.TokenAmount = (CatGatheringToken)tokens;
        Assert.Equal((kind, cat), (At(_june.AddDays(days)).Offered.State, At(_june.AddDays(days)).Offered.ForceGetCat()));
    }

    [Fact]
    public void A_cat_is_followed_from_the_offer_to_its_last_task()
    {
        PremiumCatEventProvider events = At(_june);
        int changes = 0;
        events.StateChanged += () => changes++;

        _player.PremiumCatGathering.Start(Shark, GameDate.FromLocal(_june));
        events.SyncStateToGathering(Shark);
        Assert.Equal("Gathering: Shark until 2025-06-22 00:00:00 (Local)", $"{events.Offered}");

        _clock.Set("2025-06-22 00:00");
        Assert.Equal((Kind.None, true), (events.Offered.State, events.IsOutdated));

        _player.PremiumCatGathering.Clear();
        _player.CatRepo.DebugAddCat(Shark);
        _player.PremiumCatEvent.StartEngage(Shark);
        events.SyncStateToEngaging(Shark);
        Assert.Equal(("Engaging: Shark", 2), ($"{events.Offered}", changes));

        events.GetEngaging(out _, out PremiumCatTaskStage stage, out bool claimable);
        Assert.Equal((PremiumCatTaskStage._0, false), (stage, claimable));
        _player.CatRepo[Shark].Relationship = Relationship.First;
        Assert.True(events.CanCompleteCurrentTask());

        _player.PremiumCatEvent.ForceStopEngaging();
        Assert.True(events.ResolveEngagingEvent(out stage, out _));
        Assert.Equal((PremiumCatTaskStage.Complete, false), (stage, events.CanCompleteCurrentTask()));
    }

    [Fact]
    public void The_offered_cat_stands_fifth_in_the_album()
    {
        UserData player = Players.At("Cat Normal Zero; Cat Nerd Zero");
        CatType[] cats = new AccessibleCatLister(player.CatRepo, new(Tables.PremiumCatEvent, player, _june)).Build();

        Assert.Equal((Shark, CatUtils.RegularsOrdered.Count + 1), (cats[4], cats.Length));
        Assert.Equal(cats.Length, cats.Distinct().Count());
    }

    static CatMask Mask(string cats) =>
        new([.. cats.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Enum.Parse<CatType>)]);

    PremiumCatEventProvider At(DateTime now, CatMask reserved = default) => new(Tables.PremiumCatEvent, _player, now, reserved);
}
