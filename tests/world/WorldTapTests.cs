using Lanternloft.Devtools;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.World;

[Collection(typeof(SharedState))]
public sealed class WorldTapTests : IWorldTapFallback, IDisposable
{
    readonly HomeStage _stage = new();
    readonly List<string> _heard = [];

    // A cat four units wide stands in the middle, and a button two units wide in front of it.
    public WorldTapTests()
    {
        var cat = new SceneObject("Cat") { Layer = Layers.CatActor };
        cat.Add<BoxCollider2D>().Size = new(4);
        cat.Add<TapHandler>().OnTap += _ => _heard.Add("cat");

        var world = new SceneObject("World", rect: true) { Layer = Layers.WorldCanvas };
        var canvas = world.Add<Canvas>(each => (each.Mode, each.Camera) = (CanvasMode.World, _stage.Get<WorldCamera>().Camera));
        world.Add<UIGraphicHitTester>();
        var button = _stage.Add<UISolid>(2, 2, world.Node);
        (button.Name, button.raycastTarget) = ("Door", true);
        button.SceneObject.Add<Clickable>().OnClick += _ => _heard.Add("button");

        var scheme = new InstallScheme();
        scheme.Bind(canvas, WorldTapMgr.CanvasId);
        scheme.BindProvider<IWorldTapFallback>(_ => this);
        scheme.Bind<WorldTapMgr>(disposable: true);
        DiContainer di = SceneContext.Build(world, _stage.Scopes.Home, scheme).Container!;
        di.Resolve<WorldTapMgr>().Landed += landing => _heard.Add($"{landing.What}");
        _stage.Step(3);
    }

    [Theory]
    [InlineData(LayerBits.AllInteractable, 270, "Canvas button")]
    [InlineData(LayerBits.AllInteractable, 315, "cat Collider")]
    [InlineData(LayerBits.AllInteractable, 420, "fallback5 Nothing")]
    [InlineData(LayerBits.CatActor, 270, "cat Collider")]
    [InlineData(LayerBits.WorldCanvas, 315, "Nothing")]
    [InlineData(LayerBits.UI, 270, "Nothing")]
    [InlineData(LayerBits.None, 270, "Closed")]
    public void A_tap_reaches_the_foremost_thing_that_the_mask_allows(LayerBits allowed, float x, string heard)
    {
        WorldTapMask mask = _stage.Get<WorldTapMask>();
        using WorldTapMask.Hold narrowed = mask.Narrowed(allowed), released = mask.Closed();
        released.Dispose();
        released.Dispose();

        _stage.Click(new Vector2(x, 480));
        Assert.Equal(heard, string.Join(' ', _heard));
    }

    [Theory]
    [InlineData(LayerBits.CatActor, "Cat", null)]
    [InlineData(LayerBits.AllInteractable, "Cat", "'Cat' lies under 'Door'.")]
    [InlineData(LayerBits.None, "Cat", "The world takes no taps.")]
    [InlineData(LayerBits.AllInteractable, "Door", null)]
    [InlineData(LayerBits.UI, "Door", "A pointer hits nothing where 'Door' is.")]
    public void A_walk_reaches_by_name_just_what_a_tap_would(LayerBits allowed, string name, string? obstacle)
    {
        using WorldTapMask.Hold narrowed = _stage.Get<WorldTapMask>().Narrowed(allowed);
        var target = new WalkTarget(name);

        target.WhyNotReachable();   // the first look cannot tell that it stands still

        Assert.Equal(obstacle, target.WhyNotReachable());
    }

    [Fact]
    public void A_hidden_world_takes_no_taps()
    {
        using Hold hidden = _stage.Get<HomeVisibilitySwitch>().Hide();
        _stage.Click(new Vector2(270, 480));
        Assert.Equal(["WorldOffScreen"], _heard);
    }

    public void Dispose() => _stage.Dispose();

    void IWorldTapFallback.Tap(Vector2 worldPoint) => _heard.Add($"fallback{worldPoint.X:0}");
}
