using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;
using static Lanternloft.Tests.Features.TowerPlay;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class CatFinaleTests
{
    const string AllWishesGranted = "TutorialDone false; CatMissions Normal 5 false";
    const string Furnished = AllWishesGranted + "; Furnished Normal";

    static readonly string[] _throughAll = [.. Reading, "TapArea0", "TapArea1"];

    [Fact]
    public void The_last_piece_leads_to_the_finale_which_is_booked_only_after_its_hearts()
    {
        UserData player = Players.At(AllWishesGranted + "; GoldAt 900");
        for (int piece = 0; piece < Tables.Interior[CatType.Normal].Count; piece++)
            if (piece != 5) player.CatRepo[CatType.Normal].InteriorInven.Add((InteriorIndex)piece);
        using var stage = HomeStage.WithTower(player);
        stage.Pass(1.5);
        CatFinaleGate gate = stage.Get<CatFinaleGate>();

        stage.Get<IInteriorShopStarter>().StartAsync(CatType.Normal).Forget();
        stage.Walk("tap Piece5/BuyButton", "tap PurchaseButton");
        stage.TapUntil(() => gate.Cat is not null, "Parcel");
        gate.Release(CatType.Rock);
        stage.Walk("wait GoldHeart/Tap");
        Assert.Equal((CatType.Normal, false), (gate.Cat, IsThere("SpeechBubble")));

        stage.Walk("tap GoldHeart/Tap");
        Assert.Null(gate.Cat);
        stage.Walk("read on", "see CatFinaleLetter", "key Escape", "wait TapArea0", "key Escape", "+0.3 key Escape");
        stage.Walk("wait TapArea1", "key Escape", "+0.2 key Escape", "+0.6 see Letter", "key Escape", "gone CatFinaleLetter");
        stage.Walk("+0.3 see NormalCat");
        Assert.Equal(Relationship.Fourth, RelationshipIn(stage));
        stage.Pass(0.3);
        Assert.Equal(Relationship.Last, RelationshipIn(stage));
    }

    [Fact]
    public void A_preview_books_nothing()
    {
        using HomeStage stage = Home(Furnished);

        Task preview = stage.Get<CatFinaleRunner>().RunWithoutTransactionAsync(CatType.Normal);
        stage.TapUntil(() => preview.IsCompleted, _throughAll);

        Assert.Equal((true, Relationship.Fourth), (preview.IsCompletedSuccessfully, RelationshipIn(stage)));
    }

    [Fact]
    public void A_finale_cannot_get_stuck_and_gives_the_music_back() =>
        new FlowBreaker(stage => stage.Get<CatFinaleRunner>().RunAsync(CatType.Normal), _throughAll)
        {
            WithTower = true,
            Player = () => Players.At(Furnished),
            Expect = _ => Assert.NotEqual(BgmKeyUtils.HashBgmKey("BoxCompleted"), BgmPlayer.Playing.Key),
        }.Run();

    [Fact]
    public void A_letter_that_is_read_again_is_open_at_once_and_a_first_double_tap_only_finishes_it()
    {
        using var stage = new HomeStage();
        CatFinaleLetter.OpenReplayAsync(stage.Get<PopupStack>(), CatType.Rock).Forget();
        stage.Walk("see Photo", "wait TapArea1");
        TextTyper letter = stage.Get<PopupStack>().FirstOrDefault<CatFinaleLetter>()!.CatsLetter;
        Assert.True(letter.IsTyping);

        stage.Walk("+0.5 key Enter", "+0.3 click 50% 50%", "+1 expect \"Sleeve notes\"");
        Assert.False(letter.IsTyping);

        stage.Walk("tap TapArea1", "gone CatFinaleLetter");
    }

    [Fact]
    public void A_letter_covers_the_dim_of_the_popup_below_it()
    {
        using var stage = new HomeStage(width: 1280, height: 720);
        var popups = stage.Get<PopupStack>();
        stage.Finish(popups.OpenAsync(Address.SettingsPopup));
        stage.Finish(CatFinaleLetter.OpenReplayAsync(popups, CatType.Rock));
        stage.Pass(1);

        Assert.Equal(0, LetterboxBars.Of(stage.Root).Dim);
    }

    static Relationship RelationshipIn(HomeStage stage) => stage.Player.CatRepo[CatType.Normal].Relationship;
}
