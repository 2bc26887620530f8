using Lanternloft.Devtools;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using static Lanternloft.Tests.Features.TowerPlay;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public class AlbumTests
{
    const CatType Toast = CatType.Normal;

    [Theory]
    [InlineData(Relationship.Second, false, true, false)]
    [InlineData(Relationship.Third, true, false, true)]
    [InlineData(Relationship.Third, false, false, false)]
    public void A_secret_is_sealed_then_new_then_plain(Relationship at, bool isMarked, bool isSealed, bool isNew)
    {
        using var stage = new HomeStage(Players.At($"Cat Normal {at}"));
        if (isMarked) stage.Get<CatNewMarks>().SetUnlockedTriviaOnRelationship(Toast, at);
        stage.Finish(Open(stage).OpenDetailAsync(Toast));

        Assert.Equal((isSealed, isNew), (IsThere("Secret/SpoilerBlocker"), IsThere("Secret/NewWords")));
    }

    [Fact]
    public void What_was_read_is_new_no_longer()
    {
        using var stage = new HomeStage(Players.At("Cat Normal Fourth; FavouriteFound Normal"));
        CatNewMarks marks = stage.Get<CatNewMarks>();
        marks.Debug_SetGivenAndBefore(Toast, Relationship.Fourth);
        Open(stage);

        stage.TapUntil(() => !marks.Any() && !stage.Get<UserPref>().GiftMatchNews.Any(),
            "CatDiscoverFx", "NormalCell", "Tags/NewWords", "Secret/NewWords", "GiftMatches/FX", "UnlockGroup");
        stage.Walk("key Escape", "wait NormalCell", "gone NormalCell/Dot", "key Escape", "gone AlbumPopup");
    }

    [Fact]
    public void A_cat_under_its_cover_is_a_stranger_and_its_page_is_pointed_to()
    {
        using var stage = new HomeStage(Players.At("MissionsDone"));
        CatType thirteenth = stage.Player.CatRepo[12].Type;
        stage.Get<CatNewMarks>().SetCat(thirteenth);
        AlbumPresenter album = Open(stage);
        Assert.True(IsThere("NextPage/Dot"));

        stage.Finish(album.OpenDetailAsync(thirteenth));
        Assert.Null(WalkTarget.WhyNothingReads("Strangers"));
        stage.Walk("key Escape", $"wait {thirteenth}Cell/CatDiscoverFx", "tap NextPage", "see PrevPage/Dot");
        Assert.False(IsThere("ComingSoonCell"));
    }

    [Fact]
    public void The_arrow_to_a_favourite_gift_wears_a_dot()
    {
        using var stage = new HomeStage(Players.At("MissionsDone"));
        stage.Populate("FavouriteFound Camper");
        Open(stage);
        Assert.True(IsThere("NextPage/Dot"));
    }

    [Fact]
    public void A_click_too_many_on_an_arrow_leaves_the_album_open()
    {
        using var stage = new HomeStage(Players.At("MissionsDone"));
        Open(stage);
        var next = new WalkTarget("NextPage");
        stage.StepUntil(() => next.WhyNotReachable() is null);
        for (int click = 0; click < 4; click++)
        {
            stage.Click(next.Point);
            stage.Pass(0.5);
        }
        Assert.Equal("'NextPage' is switched off.", next.WhyNotReachable());
    }

    [Fact]
    public void The_late_dot_of_an_uncovered_cat_does_not_land_on_another()
    {
        using var stage = new HomeStage(Players.At("MissionsDone"));
        stage.Get<CatNewMarks>().SetCat(Toast);
        Open(stage);

        stage.Walk("tap CatDiscoverFx", "tap NextPage");
        stage.Pass(1);
        Assert.False(IsThere("Grid/Dot"));
    }

    [Fact]
    public void Leafing_through_diaries_cannot_get_stuck() => new FlowBreaker(async stage =>
    {
        SceneObject popup = await stage.Get<PopupStack>().OpenAsync(Address.AlbumPopup);
        try
        {
            await popup.Get<AlbumPresenter>()!.OpenDetailAsync(Toast);
            await popup.Get<AlbumPresenter>()!.ShiftDetailPageAsync(Toast, forward: true);
        }
        finally
        {
            popup.ExitUnlessLeft();
        }
    }, [])
    {
        Player = () => Players.At("Cat Normal Fourth; Cat Rock Fourth"),
    }.Run();

    [Theory]
    [InlineData(Lang.English)]
    [InlineData(Lang.Japanese)]
    public void Every_cat_has_its_hidden_letters_covered_and_no_others(Lang lang)
    {
        using var stage = new HomeStage(Players.At("MissionsDone"));
        using var language = new InLanguage(lang);
        AlbumPresenter album = Open(stage);
        foreach (CatModel cat in stage.Player.CatRepo)
        {
            cat.Relationship = Relationship.Zero;
            stage.Finish(album.OpenDetailAsync(cat.Type));
            stage.Step();
            AssertCovered(album.Node.FindRecursive("Tags")!.SceneObject.Get<LText>()!);
            AssertCovered(album.Node.FindRecursive("Secret")!.SceneObject.Get<LText>()!);
        }
    }

    [Fact]
    public void Rectangles_follow_a_text_that_is_shrunk_to_fit()
    {
        using var stage = new UIStage();
        LText label = stage.Add<LText>(200, 60);
        MeshShrinkToFit shrinker = label.SceneObject.Add<MeshShrinkToFit>();
        label.SetMarkup("Plain and <color=#ff0000>a long hidden\nsecret of the tower</color> ends");
        stage.Step();

        List<RectF> rects = [];
        CatDetailHelper.GetSecretRects(label, rects);
        Assert.True(shrinker.Scale < 0.7f);
        Assert.Equal(2, rects.Count);
        Assert.All(rects, rect => Assert.Equal(rect.Width, rect.Intersect(label.Rect!.LocalRect).Width, tolerance: 0.1));
        Assert.True(rects[1].YMax < rects[0].Y && rects[1].X < rects[0].X);
    }

    // Hidden letters are those with a colour of their own.
    static void AssertCovered(LText label)
    {
        RectF[] covers =
        [
            .. Enumerable.Range(0, label.Node.ChildCount).Select(i => (RectNode)label.Node[i])
                .Select(cover => RectF.Around(cover.LocalPosition.AsVector2(), cover.SizeDelta)),
        ];
        ILookup<bool, Color32> inks = label.TextGen.Quads.ToArray().Where(letter => letter.Area.Width > 0).ToLookup(
            letter => covers.Any(cover => cover.Contains(letter.Area.Center * label.unitsPerPixel)), letter => letter.Color);
        Assert.NotEqual(Assert.Single(inks[false].Distinct()), Assert.Single(inks[true].Distinct()));
    }

    static AlbumPresenter Open(HomeStage stage) =>
        stage.Finish(stage.Get<PopupStack>().OpenAsync(Address.AlbumPopup)).Get<AlbumPresenter>()!;
}
