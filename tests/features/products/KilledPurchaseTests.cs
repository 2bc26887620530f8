using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.Services;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class KilledPurchaseTests
{
    const int PencilsBefore = 3, PencilsBought = 50;

    [Fact]
    public void Killed_at_any_moment_after_the_last_stroke_the_player_finds_the_product_once()
    {
        List<Dictionary<string, string>> moments = Buy();

        Assert.True(moments.Count >= 4, $"There were only {moments.Count} states of the disk.");
        Assert.All(moments, files =>
        {
            using var game = new KilledGame(files);
            game.StepUntil(() => game.Get<IStore>().Paid is [] && game.Player.IAPHistory.Any(IAPProductType.PencilT1));
            game.Pass(1);
            Assert.Equal(PencilsBefore + PencilsBought, game.Player.PencilState.Pencil.Value);
            Assert.Single(game.Player.IAPHistory);
        });
    }

    static List<Dictionary<string, string>> Buy()
    {
        using var game = new KilledGame(() =>
            IdentityStore.Real().Save.Write(Players.At($"StoryAt 4; PencilAt {PencilsBefore}; Flag PencilStoreOpen").Flat()));
        List<Dictionary<string, string>> moments = [];
        game.Pass(3);
        Task<bool> purchase = game.Get<PurchaseFlow>().BuyAsync(IAPProductType.PencilT1);
        game.Walk("pet 11");

        // Between two frames, and between what is written within one.
        game.AfterFrame = Note;
        game.Player.IAPHistory.Granting += _ => Note();
        game.Get<SaveFlag>().AfterSave(() =>
        {
            if (game.Player.IAPHistory.Count > 0) Note();
        });
        game.Walk("pet 1");
        Assert.True(game.Finish(purchase));
        game.Pass(2);
        return moments;

        void Note()
        {
            Dictionary<string, string> files = KilledGame.ReadFiles(withPurchases: true);
            bool isPaid = game.Get<IStore>().Paid is not [] || game.Player.IAPHistory.Count > 0;
            if (isPaid && (moments is [] || !moments[^1].SequenceEqual(files))) moments.Add(files);
        }
    }
}
