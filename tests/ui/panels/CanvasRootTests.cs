using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class CanvasRootTests : PanelFixture
{
    Color32 Middle => Stage.Look()[270, 480];

    [Fact]
    public void A_lifted_object_is_drawn_by_its_order_and_under_veils_until_it_is_dropped()
    {
        SceneObject lifted = Solid(Stage.Root.ActivityRoot, Color.White), popup = Solid(Stage.Root.PopupRoot, Color.Black);
        SortingLift.Lift(lifted, order: 27);
        Assert.Equal((Color32)Color.Black, Middle);

        SortingLift.Lift(lifted, order: 33);
        Assert.Equal(Color32.White, Middle);

        SceneObject veil = Solid(Stage.Root.TransitionRoot, Color.Black);
        Assert.Equal((Color32)Color.Black, Middle);

        veil.DestroyNow();
        SortingLift.Drop(lifted);
        Assert.Equal((Color32)Color.Black, Middle);

        popup.DestroyNow();
        Stage.Step(2);
        Assert.Same(lifted, QuickRaycast.Raycast(new Vector2(270, 480)).target);
    }

    [Fact]
    public void A_drop_gives_an_own_canvas_its_sorting_back()
    {
        Canvas canvas = Stage.Root.PopupRoot.SceneObject.Get<Canvas>()!;
        var before = (canvas.SortingLayer, canvas.SortingOrder);
        SortingLift.Lift(canvas.SceneObject, order: 27);
        SortingLift.Lift(canvas.SceneObject, order: 29);
        SortingLift.Drop(canvas.SceneObject);

        Assert.Equal(before, (canvas.SortingLayer, canvas.SortingOrder));
    }

    [Fact]
    public void The_world_cover_fills_a_canvas_that_grows_and_fades_away()
    {
        var sky = new MeshBuilder();
        sky.AddQuad(RectF.Unit, Color.White);
        var mesh = new Mesh();
        sky.Fill(mesh);

        Stage.Root.ShowWorldCover(mesh);
        Stage.Resize(720, 960);
        Stage.Step(2);
        Assert.Equal((Color32.White, Color32.White), (Stage.Look()[2, 2], Stage.Look()[717, 957]));

        Stage.Root.FadeOutWorldCover(0.2f);
        Stage.Pass(0.3);
        Assert.NotEqual(Color32.White, Stage.Look()[2, 2]);
    }

    [Fact]
    public void A_known_object_can_be_waited_for()
    {
        var registry = Stage.Get<SceneObjectReg>();
        Task<SceneObject> waiting = registry.Poll(SceneObjectId.OrgelWidget, CancellationToken.None);
        Stage.Step(3);
        var widget = new SceneObject("Widget");
        registry.Register(SceneObjectId.OrgelWidget, widget);

        Assert.Same(widget, Stage.Finish(waiting));
        Assert.Throws<ArgumentException>(() => registry.Register(SceneObjectId.OrgelWidget, new SceneObject("Other")));
    }

    [Fact]
    public void A_template_makes_its_objects_known_while_it_is_shown()
    {
        var registry = Stage.Get<SceneObjectReg>();
        SceneObject targets = Stage.Finish(Activities.OpenAsync(AddressUtils.Of("SampleSkinTargets")));
        Assert.Equal("Play", registry[SceneObjectId.NonogramPlayButton].Name);

        targets.ExitNearest();
        Assert.Null(registry.Find(SceneObjectId.NonogramPlayButton));
    }

    [Fact]
    public void A_forced_click_passes_the_input_lock_but_reaches_no_disabled_button()
    {
        var button = Stage.Show<Clickable>("Button");
        int clicks = 0;
        button.OnClick += _ => clicks++;
        using Hold locked = Stage.Get<InputLock>().Lock();
        ForcedClick.ForceClick(button);
        Stage.Pass(1);
        button.Enabled = false;
        ForcedClick.ForceClick(button);

        Assert.Equal(1, clicks);
    }

    SceneObject Solid(Node root, Color color)
    {
        var solid = Stage.Add<UISolid>(200, 200, root);
        (solid.color, solid.raycastTarget) = (color, true);
        return solid.SceneObject;
    }
}
