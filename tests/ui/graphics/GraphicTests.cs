using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class GraphicTests
{
    [Theory]
    [InlineData(540, 960, 1080, 1920)]
    [InlineData(720, 960, 1440, 1920)]
    [InlineData(1280, 720, 1440, 1920)]
    [InlineData(540, 1200, 1080, 2400)]
    public void The_canvas_follows_the_window_at_once_and_bars_fill_the_rest(int width, int height, int across, int down)
    {
        using var stage = new UIStage(300, 300);
        stage.Add<UISolid>(9000, 9000).color = new Color(1, 0, 0);

        stage.Resize(width, height);
        Screenshot shot = stage.Look();

        Assert.Equal(new Vector2(across, down), Vector2.Round(stage.Root.Content.LocalRect.Size));
        Assert.All(Enumerable.Range(0, width), x =>
        {
            Assert.Equal(GameWindow.ContentBox.Contains(new(x, 9)), shot[x, 9] == new Color32(255, 0, 0));
            Assert.Equal(shot[x, 9].R / 4f, shot[width - 1 - x, 9].R / 4f, tolerance: 1);
            Assert.NotEqual(new Color32(0, 0, 0), shot[x, 9]);
        });
    }

    [Fact]
    public void Many_changes_cost_one_rebuild_and_moving_costs_none()
    {
        using var stage = new UIStage();
        var box = stage.Add<UIRoundedRect>(100, 100);
        stage.Step();
        int before = UIRebuildQueue.RebuildCount;

        box.color = Color.Black;
        box.Rect!.SizeDelta = new Vector2(200, 50);
        stage.Step();
        box.color = Color.Black;
        box.Rect.AnchoredPosition = new Vector2(30, 30);
        stage.Step();

        Assert.Equal(before + 1, UIRebuildQueue.RebuildCount);
    }

    [Theory]
    [InlineData(270, 480)]
    [InlineData(540, 960)]
    [InlineData(1080, 1920)]
    public void Text_is_upright_in_place_and_crisp_at_any_scale(int width, int height)
    {
        using var stage = new UIStage(54, 96);
        var label = stage.Add<LText>(400, 200);
        (label.BaseFontSize, label.color) = (120, Color.White);
        label.SetLiteral("L");
        stage.Step();

        stage.Resize(width, height);
        (Vector2 At, float Cover)[] ink = InkOf(stage.Look());
        float scale = width / 1080f;
        Vector2 weight = ink.Aggregate(Vector2.Zero, (sum, pixel) => sum + pixel.At * pixel.Cover)
            / ink.Sum(pixel => pixel.Cover);

        Assert.InRange((ink.Max(pixel => pixel.At.Y) - ink.Min(pixel => pixel.At.Y)) / scale, 78, 90);
        Assert.InRange(weight.X / scale, -14, -3);
        Assert.InRange(weight.Y / scale, -16, -5);
        Assert.InRange(ink.Count(pixel => pixel.Cover is > 0.1f and < 0.9f) / scale, 50, 380);
    }

    [Fact]
    public void A_label_stays_the_same_in_the_frame_in_which_another_fills_the_fonts_texture()
    {
        using var stage = new UIStage();
        var label = stage.Add<LText>(400, 200);
        label.SetLiteral("Miso");
        float ink = InkOf(stage.Look()).Sum(pixel => pixel.Cover);
        RectF place = label.TextGen.Quads[0].Uv;

        var greedy = stage.Add<LText>(90000, 900);
        greedy.Rect!.AnchoredPosition = new Vector2(0, 5000);
        greedy.BaseFontSize = 700;
        greedy.SetLiteral(string.Concat(Enumerable.Range('!', 90).Select(unit => (char)unit)));

        Assert.Equal(ink, InkOf(stage.Look()).Sum(pixel => pixel.Cover), tolerance: 1);
        Assert.NotEqual(place, label.TextGen.Quads[0].Uv);
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(int.MaxValue, UIRebuildQueue.MostPasses)]
    public void A_graphic_that_changes_while_it_is_built_is_built_again_but_not_for_ever(int changes, int builds)
    {
        using var stage = new UIStage();
        var graphic = stage.Add<Restless>(100, 100);
        graphic.Changes = changes;

        stage.Step();

        Assert.Equal(builds, graphic.Builds);
    }

    [Fact]
    public void Without_their_font_labels_stay_empty_and_one_sentence_says_so()
    {
        using var stage = new UIStage();
        using var log = new LogCapture();
        using var noFonts = new TestBake();
        noFonts.UseAsGameAssets();

        stage.Add<LText>(400, 200).SetLiteral("Miso");
        stage.Add<LText>(400, 200).SetLiteral("Tofu");

        Assert.Empty(InkOf(stage.Look()));
        log.AssertOnly("UniversalFont");
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void A_hollow_shape_covers_exactly_its_area_whichever_way_it_is_drawn(int mirror)
    {
        var builder = new MeshBuilder { Feather = 0.001f };
        Outline outline = Outline.Begin(builder);
        (int, int)[] cup = [(0, 0), (15, 0), (30, 0), (30, 30), (20, 30), (20, 10), (10, 10), (10, 30), (0, 30)];
        foreach ((int x, int y) in cup)
            outline.LineTo(new Vector2(x * mirror, y));

        builder.AddShape(outline, Color32.White);

        Vector3[] corners = builder.Poses.Edit().ToArray();
        float area = builder.Indices.Edit().ToArray().Chunk(3)
            .Sum(at => Vector3.Cross(corners[at[1]] - corners[at[0]], corners[at[2]] - corners[at[0]]).Length() / 2);
        Assert.Equal(700, area, tolerance: 0.5);
    }

    [Fact]
    public void A_circle_has_its_true_area_and_a_soft_edge()
    {
        using var stage = new UIStage();
        stage.Add<UIRoundedRect>(32, 32);

        (Vector2 At, float Cover)[] ink = InkOf(stage.Look());

        Assert.Equal(MathF.PI * 8 * 8, ink.Sum(pixel => pixel.Cover), tolerance: 4);
        Assert.InRange(ink.Count(pixel => pixel.Cover < 0.95f), 30, 70);
    }

    /// <summary>The pixels that are not black, counted from the middle of the picture.</summary>
    static (Vector2 At, float Cover)[] InkOf(Screenshot shot) =>
    [
        .. shot.Pixels.Index().Where(pixel => pixel.Item.R > 0).Select(pixel => (
            new Vector2(pixel.Index % shot.Width - shot.Width / 2, pixel.Index / shot.Width - shot.Height / 2),
            pixel.Item.R / 255f)),
    ];

    sealed class Restless : UIGraphic
    {
        public int Changes { get; set; }
        public int Builds { get; private set; }

        protected override void OnPopulateMesh(Color color, MeshBuilder builder)
        {
            if (++Builds <= Changes) SetVerticesDirty();
        }
    }
}
