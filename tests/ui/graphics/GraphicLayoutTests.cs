using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class GraphicLayoutTests : GraphicFixture
{
    readonly List<string> _calls = [];

    [Fact]
    public void A_change_lays_out_the_whole_chain_of_groups_once_widths_first()
    {
        Probe outer = Group("outer"), inner = Group("inner", outer);
        UISolid a = Solid(9, White, inner), b = Solid(9, White, inner);
        Stage.Step();
        _calls.Clear();

        a.Rect!.SizeDelta = b.Rect!.SizeDelta = new(20);
        Stage.Step();

        Assert.Equal(
            "inner width, outer width, outer across, inner across, inner height, outer height, outer down, inner down",
            string.Join(", ", _calls));
    }

    [Fact]
    public void Outer_roots_come_before_those_nested_in_them()
    {
        Probe outer = Group("outer"), inner = Group("inner", Stage.Add<CanvasGroup>(9, 9, outer.Node));

        UILayoutPass.SetDirty(inner);
        UILayoutPass.SetDirty(outer);
        Stage.Step();

        Assert.Equal(["outer down", "inner down"], _calls.Where(call => call.EndsWith("down")));
    }

    [Fact]
    public void A_callback_that_always_asks_for_more_is_cut_off_until_the_next_frame()
    {
        Probe restless = Group("restless");
        restless.OnCall = () => UIRebuildQueue.QueueLayoutRebuildCallback(restless);

        restless.OnCall();
        Stage.Step();

        Assert.Equal(UIRebuildQueue.MostLayoutPasses, _calls.Count);
    }

    [Fact]
    public void A_broken_layout_is_logged_once_and_the_others_go_on()
    {
        Probe broken = Group("broken"), sound = Group("sound");
        broken.OnCall = () => throw new InvalidOperationException("Broken.");

        for (int frame = 0; frame < 3; frame++)
        {
            UILayoutPass.SetDirty(broken);
            UILayoutPass.SetDirty(sound);
            Stage.Step();
        }

        Log.AssertOnly("Broken.");
        Assert.Equal(3, _calls.Count(call => call == "sound down"));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(-5, -5)]
    [InlineData(1, 0, 1, -1)]
    [InlineData(null, -1, -2)]
    public void The_element_of_the_highest_priority_answers(int? answer, params int[] priorities)
    {
        var element = Stage.Add<CanvasGroup>(9, 9);
        foreach (int priority in priorities) element.SceneObject.Add<Probe>().layoutPriority = priority;

        Assert.Equal(answer, UILayoutQuery.CalcPreferredWidth(element));
    }

    [Theory]
    [InlineData(0, 7, TextAnchor.UpperLeft, 300, -100, -200)]
    [InlineData(2, 5, TextAnchor.LowerRight, 300, 0, -200)]
    [InlineData(2, 1, TextAnchor.MiddleCenter, 100, 0, 0)]
    public void A_grid_places_its_cells(int columns, int cells, TextAnchor alignment, float height, float lastX, float lastY)
    {
        var grid = With(Stage.Add<UIGridLayout>(300, alignment == TextAnchor.UpperLeft ? 100 : 500), "childAlignment", alignment);
        grid.ColumnCount = columns;
        Solid(9, White, grid).SceneObject.SetActive(false);
        UISolid ignored = Solid(9, White, grid);
        ignored.SceneObject.Add<UILayoutIgnore>();
        for (int i = 0; i < cells; i++) Solid(9, White, grid);

        Stage.Step();

        Assert.Equal(height, grid.preferredHeight);
        Assert.Equal(new Vector3(lastX, lastY, 0), grid.Node[cells + 1].LocalPosition);
        Assert.Equal(Vector3.Zero, ignored.Node.LocalPosition);
    }

    [Fact]
    public void A_fitted_grid_follows_its_cells_in_the_frame_in_which_they_come_and_go()
    {
        var grid = Stage.Add<UIGridLayout>(100, 0);
        With(grid.SceneObject.Add<UIContentFit>(), "verticalFit", true);
        UISolid[] cells = [Solid(9, White, grid), Solid(9, White, grid), Solid(9, White, grid)];
        Action[] removals = [() => cells[0].SceneObject.SetActive(false), cells[1].SceneObject.DestroyNow];
        Stage.Step();

        foreach ((Action remove, float height) in removals.Zip([200f, 100f]))
        {
            remove();
            Stage.Step();
            Assert.Equal(new Vector2(100, height), grid.Rect!.LocalRect.Size);
        }
    }

    [Theory]
    [InlineData(270, 600, 1080, 1920)]
    [InlineData(360, 480, 1440, 1920)]
    public void A_stand_in_screen_and_what_covers_it_follow_the_window_at_once(int width, int height, float across, float down)
    {
        var screen = Stage.Add<UIScreenStandIn>(0, 0, Stage.Add<CanvasGroup>(900, 480).Node);
        var aside = Stage.Add<CanvasGroup>(9, 9, screen.Node);
        aside.Rect!.AnchoredPosition = new(100, 200);
        var cover = Stage.Add<UIFullScreenRect>(0, 0, aside.Node);

        Stage.Resize(width, height);
        Stage.Step();

        Assert.Equal(new Vector2(across, down), Vector2.Round(screen.Rect!.LocalRect.Size));
        Assert.Equal(0.25f, screen.Node.LocalScale.X, 0.001f);
        Assert.Equal(new Vector2(across, down), Vector2.Round(cover.Rect!.LocalRect.Size));
        Assert.Equal(new Vector2(-100, -200), Vector2.Round(cover.Rect.AnchoredPosition));
        Assert.Equal(0, RebuildsOf(() => { }));
    }

    [Theory]
    [InlineData(100, 1900, 0, 19.2f, 0)]
    [InlineData(0, 1900, 0.03f, 0, 96)]
    [InlineData(float.NaN, float.NaN, 0.03f, 0, 57.6f)]
    public void Safe_insets_heed_the_top_and_a_fifth_of_the_bottom(float y, float height, float band, float bottom, float top)
    {
        Vector4 insets = SafeInset.Insets(new(1080, 1920), new(50, y, 900, height), screen: new(1000, 2000), band);

        Assert.InRange(Vector4.Distance(new(0, bottom, 0, top), insets), 0, 0.01f);
    }

    Probe Group(string name, Component? parent = null)
    {
        var probe = Stage.Add<Probe>(100, 100, parent?.Node);
        (probe.Name, probe.Calls) = (name, _calls);
        return probe;
    }

    sealed class Probe : Component, IUILayoutElement, IUILayoutGroup, IPostLayoutRebuildCallback
    {
        public List<string> Calls { get; set; } = [];
        public Action? OnCall { get; set; }
        public int layoutPriority { get; set; }
        public float preferredWidth => layoutPriority;
        public float preferredHeight => 0;

        public void CalculateLayoutInputHorizontal() => Note("width");
        public void CalculateLayoutInputVertical() => Note("height");
        public void SetLayoutHorizontal() => Note("across");
        public void SetLayoutVertical() => Note("down");
        public void PostLayoutRebuild() => Note("after");

        void Note(string call)
        {
            Calls.Add($"{Name} {call}");
            OnCall?.Invoke();
        }
    }
}
