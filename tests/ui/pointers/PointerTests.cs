using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class PointerTests : IDisposable
{
    static readonly Vector2 _middle = new(270, 480), _aside = new(20, 20);

    readonly UIStage _stage = new();
    readonly List<string> _heard = [];

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_click_needs_press_and_release_on_the_same_button()
    {
        Button("button");

        _stage.Drag(_middle, _aside);
        _stage.Drag(_aside, _middle);
        Assert.Empty(_heard);

        _stage.Drag(_middle, _middle + new Vector2(40, 10));
        Assert.Equal(["button"], _heard);
    }

    [Fact]
    public void What_is_drawn_on_top_is_hit()
    {
        Canvas lifted = _stage.Add<Canvas>(500, 500);
        Button("first", lifted.Node);
        Button("second");

        _stage.Click(_middle);
        (lifted.OverrideSorting, lifted.SortingOrder) = (true, 1);
        _stage.Click(_middle);
        lifted.Enabled = false;
        _stage.Click(_middle);

        Assert.Equal(["second", "first", "second"], _heard);
    }

    [Fact]
    public void What_a_disabled_canvas_hides_is_not_hit_even_where_it_sorts_by_itself()
    {
        Button("below");
        Canvas hiding = _stage.Add<Canvas>(500, 500), lifted = _stage.Add<Canvas>(500, 500, hiding.Node);
        (hiding.Enabled, lifted.OverrideSorting, lifted.SortingOrder) = (false, true, 1);
        Button("hidden", lifted.Node);

        _stage.Click(_middle);

        Assert.Equal(["below"], _heard);
    }

    [Theory]
    [InlineData(true, true, false, "inside")]
    [InlineData(false, true, false, "")]
    [InlineData(true, false, false, "below")]
    [InlineData(false, false, true, "inside")]
    public void Groups_switch_buttons_off_or_let_pointers_through(bool interactable, bool blocks, bool isIgnored, string clicked)
    {
        Button("below");
        CanvasGroup outer = _stage.Add<CanvasGroup>(500, 500), inner = _stage.Add<CanvasGroup>(500, 500, outer.Node);
        (outer.Interactable, outer.BlocksRaycasts, inner.IgnoreParentGroups) = (interactable, blocks, isIgnored);
        Button("inside", inner.Node);

        _stage.Click(_middle);

        Assert.Equal(clicked, string.Concat(_heard));
    }

    [Fact]
    public void What_clippers_cut_off_is_neither_seen_nor_hit()
    {
        Clipper narrow = _stage.Add<Clipper>(100, 900), low = _stage.Add<Clipper>(900, 40, narrow.Node);
        Button("button", low.Node);
        Vector2[] cutOff = [_middle + new Vector2(70, 0), _middle + new Vector2(0, 25)];

        Screenshot shot = _stage.Look();
        foreach (Vector2 point in cutOff) _stage.Click(point);
        Assert.All(cutOff, point => Assert.Equal(shot[_aside], shot[point]));
        Assert.Empty(_heard);

        narrow.Enabled = false;
        _stage.Click(cutOff[0]);
        _stage.Pass(0.2);
        Assert.Equal(Color32.FromRgb(0x6CBF84), _stage.Look()[cutOff[0]]);
        Assert.Equal(["button"], _heard);
    }

    [Fact]
    public void A_drag_takes_the_press_from_a_button_within()
    {
        Clickable button = Button("button", Listener().Node);

        _stage.Press(_middle);
        _stage.MoveMouse(_middle + new Vector2(5, 0));
        Assert.True(button.IsPressed);

        _stage.MoveMouse(_middle + new Vector2(30, 0));
        Assert.False(button.IsPressed);

        _stage.Release(_middle + new Vector2(40, 0));
        Assert.Equal(["begin", "drag 60", "drag 80", "end"], _heard);
    }

    [Fact]
    public void Losing_the_focus_ends_a_press_without_a_click()
    {
        Clickable button = Button("button");

        _stage.Press(_middle);
        _stage.Send(new InputEvent(InputKind.ReleaseAll));

        Assert.False(button.IsPressed);
        Assert.Empty(_heard);
    }

    [Fact]
    public void Two_fingers_lifted_together_click_once()
    {
        Button("yes");
        Clickable no = Button("no");
        no.Rect!.AnchoredPosition = new Vector2(0, 400);

        foreach (InputKind kind in (InputKind[])[InputKind.TouchDown, InputKind.TouchUp])
            _stage.Send(new InputEvent(kind, _middle, Id: 1), new InputEvent(kind, UIStage.CenterOf(no), Id: 2));

        Assert.Equal(["yes"], _heard);
    }

    [Fact]
    public void A_button_that_destroys_itself_or_throws_leaves_the_others_working()
    {
        using var log = new LogCapture();
        Button("below");
        Button("top").OnClick += button =>
        {
            button.SceneObject.DestroyNow();
            throw new InvalidOperationException("Out of fish.");
        };

        _stage.Click(_middle);
        _stage.Click(_middle);

        Assert.Equal(["top", "below"], _heard);
        log.AssertOnly("Out of fish.");
    }

    [Fact]
    public void The_wheel_goes_to_what_lies_under_the_mouse()
    {
        Button("button", Listener().Node);

        foreach (Vector2 point in (Vector2[])[_aside, _middle])
            _stage.Send(new InputEvent(InputKind.MouseMove, point), new InputEvent(InputKind.Wheel, new Vector2(0, -2)));

        Assert.Equal(["wheel -2"], _heard);
    }

    [Fact]
    public void A_graphic_blocks_in_its_first_frame_and_is_a_target_from_its_second()
    {
        Button("below");
        UIHitArea area = _stage.Add<UIHitArea>(400, 400);
        Assert.Equal(RaycastOutcome.Abort, QuickRaycast.Raycast(_middle, camera: null, out _));

        _stage.Step();
        Assert.Same(area, QuickRaycast.Raycast(_middle).collider);
    }

    [Fact]
    public void Looking_below_a_canvas_passes_over_those_that_only_block()
    {
        Clickable button = Button("button");
        UIGraphicHitTester Cover() => _stage.Add<Canvas>(10, 10).SceneObject.Add<UIGraphicHitTester>(it => it.swallowsAll = true);
        (UIGraphicHitTester veil, UIGraphicHitTester guide) = (Cover(), Cover());
        SceneObject? Below() => QuickRaycast.RaycastBelow(guide, _middle, out var hit) == RaycastOutcome.Hit ? hit.target : null;
        _stage.Step();

        Assert.Same(guide, QuickRaycast.Raycast(_aside).collider);
        Assert.Same(veil.SceneObject, Below());
        veil.onlyBlocks = true;
        Assert.Same(button.SceneObject, Below());
    }

    [Fact]
    public void A_destroyed_graphic_that_is_still_listed_is_logged_once_and_hides_nothing()
    {
        using var log = new LogCapture();
        Clickable button = Button("button");
        var dead = _stage.Add<UISolid>(500, 500);
        Canvas canvas = dead.canvas!;
        dead.SceneObject.DestroyNow();
        RaycastableRegistry.Register(canvas, dead);

        _stage.Click(button);
        _stage.Click(button);

        Assert.Equal(["button", "button"], _heard);
        log.AssertOnly("Found a null Graphic");
    }

    Clickable Button(string name, Node? parent = null)
    {
        var button = _stage.Show<Clickable>("Button", parent);
        button.OnClick += _ => _heard.Add(name);
        return button;
    }

    Ear Listener()
    {
        var ear = _stage.Add<Ear>(800, 800);
        ear.Heard = _heard;
        return ear;
    }

    sealed class Ear : Component, IUIBeginDrag, IUIDrag, IUIEndDrag, IUIWheel
    {
        public List<string> Heard { get; set; } = [];

        public void OnBeginDrag(UIPointerData pointer) => Heard.Add("begin");

        public void OnDrag(UIPointerData pointer) =>
            Heard.Add(pointer.ResolveLPos(Rect!, out Vector2 at) ? $"drag {at.X:0}" : "lost");

        public void OnEndDrag(UIPointerData pointer) => Heard.Add("end");

        public void OnWheel(Vector2 notches) => Heard.Add(FormattableString.Invariant($"wheel {notches.Y}"));
    }
}
