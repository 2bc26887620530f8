using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Devtools;

/// <summary>A few furnished floors for the camera to travel over, with cats to tap. It is a scope below the home's.</summary>
// TODO: drop this once the home has its own tower.
public sealed class SandboxTower : Component, IWorldTapFallback
{
    const float RoofZ = 0.85f, CatTapRadius = 1.5f;
    const float CloseUp = 2.2f, CloseUpSeconds = 0.5f;

    static readonly CatType[] _cats = [.. CatUtils.All.Take(5)];

    [TemplateField] BoxFactory _factory = null!;
    [TemplateField] Template _catFigure = null!;
    [TemplateField] Node _lobby = null!;
    [TemplateField] Canvas _canvas = null!;
    [TemplateField] Clickable _roofButton = null!;
    [TemplateField] ParticleSystem _puff = null!;

    DiContainer _di = null!;
    Hold? _dim;

    Cameraman Cameraman => _di.Resolve<Cameraman>();

    public static async Task OpenAsync(DiContainer home)
    {
        await BoxDefCache.LoadAsync(_cats.Aggregate(default(CatMask), (mask, cat) => mask | cat));
        Template template = B.TemplateSync(AddressUtils.Of(nameof(SandboxTower)))!;
        SandboxTower tower = Obj.Instantiate(template, null).Get<SandboxTower>()!;
        tower.Open(home);
    }

    void IWorldTapFallback.Tap(Vector2 worldPoint)
    {
        _puff.Node.SetWPosXY(worldPoint);
        _puff.Play();
    }

    void Open(DiContainer home)
    {
        _canvas.Camera = home.Resolve<Camera>(CameraIds.World);
        var scheme = new InstallScheme();
        scheme.Bind(_canvas, WorldTapMgr.CanvasId);
        scheme.Bind<IWorldTapFallback>(this);
        scheme.Bind<WorldTapMgr>(disposable: true);
        scheme.Bind<LobbyDepth>(arguments: new(new LobbySlot(_lobby)), disposable: true);
        scheme.Bind<TowerDim>(disposable: true, tickable: true);
        scheme.Bind(new DisposeSink());
        _di = SceneContext.Build(SceneObject, home, scheme).Container!;

        Build(_di.Resolve<GamePref>().TowerSkin);
        _di.Resolve<HomeVisibilityList>().Add(SceneObject);
        _roofButton.OnClick += _ => WalkTo(CameraPosResolver.GetPositionOfLobby());
        TakeCamera();
        SwapButtons();
    }

    void Build(TowerSkinKey skin)
    {
        TowerSkinRoofSet roofSet = TowerSkinCache.GetRoofSet(skin)!;
        SceneObject sky = Obj.Instantiate(roofSet.BGTemplate, _di.Resolve<WorldCamera>().Sky);
        Lifetime.Register(() => sky.Destroy());

        Obj.Instantiate(TowerSkinCache.GetLobbyTemplate(skin)!, _lobby);
        foreach (var (floor, cat) in _cats.Index()) BuildFloor(floor, BoxDefCache.Get(cat)!);

        float roofY = TowerGeometry.CalculateRoofWorldY(_cats.Length);
        Obj.Instantiate(roofSet.RoofTemplate, Node).Node.LocalPosition = new(0, roofY, RoofZ);
        _canvas.Node.SetLPosY(roofY);
    }

    void BuildFloor(int floor, BoxDef def)
    {
        SceneObject box = _factory.InstantiateInactive(def, Node, out Node[] interiors, out _, out _);
        box.Node.SetLPosY(TowerGeometry.CalculateBoxWorldY(floor));
        foreach (Node piece in interiors) piece.SetGOActive(true);
        box.SetActive(true);

        var (seat, pose) = RoomSpecimen.SeatingsOf(def, Tables.Interior[def.CatType].BuildAllMask())[0];
        SceneObject cat = Obj.Instantiate(_catFigure, box.Node);
        seat.ConfigureTransform(cat.Node);
        cat.Get<CatFigure>()!.Show(def.CatType, pose);

        (cat.Name, cat.Layer) = ($"Cat{floor + 1}", Layers.CatActor);
        cat.Add<CircleCollider2D>(collider => (collider.Radius, collider.Offset) = (CatTapRadius, Vector2.UnitY));
        cat.Add<TapHandler>().OnTap += _ => GreetAsync(cat.Node, def.CatType).Forget();
    }

    void TakeCamera()
    {
        Cameraman.Camera.Node.SetWPosY(TowerGeometry.CalculateBoxWorldY(0));
        var watcher = new ScrollWatcher(_di.Resolve<TouchManager>());
        var home = new MainCameraHandler(
            Cameraman.Camera, () => _cats.Length, watcher, _di.Resolve<CameraScrollLock>(), _di.Resolve<Hud>());
        _di.RegisterDisposable(Cameraman.Acquire(home));
    }

    void SwapButtons()
    {
        Sandbox all = Scenes.Find<Sandbox>()!;
        Sandbox own = BuiltIn.Instantiate<Sandbox>(nameof(Sandbox), all.Node.Parent);
        own.Node.SetFirst();
        own.Node[0].SetGOActive(false);
        all.SetGOActive(false);

        own.AddButton("Roof", () => Cameraman.WalkAsync(_canvas.Node.Position.Y, WalkFor(_canvas.Node.Position.Y)));
        own.AddButton("Dim", ToggleDim);
        own.AddButton("Away", GoAwayAsync);
        own.AddButton("Back", () =>
        {
            own.SceneObject.Destroy();
            all.SetGOActive(true);
            SceneObject.Destroy();
            return Task.CompletedTask;
        });
    }

    CameraYWalk WalkFor(float y) => new(CameraMove.Travel, TowerCameraWalk.Sec(Cameraman.Camera.Node.Position.Y, y));

    void WalkTo(float y) => Cameraman.WalkAsync(y, WalkFor(y), Lifetime).Forget();

    async Task GreetAsync(Node cat, CatType type)
    {
        using WorldTapMask.Hold closed = _di.Resolve<WorldTapMask>().Closed();
        var closeUp = CameraFraming.At(cat.Position.XY() + Vector2.UnitY, CameraSize.Home.ZoomedIn(CloseUp));
        using CameraHold shot = Cameraman.Acquire(new FramingCameraHandler(CameraMove.Answer, CloseUpSeconds, closeUp));
        _di.Resolve<Noticer>().Show($"{type} says hello");
        await Wait.Seconds(3 * CloseUpSeconds, Lifetime);
    }

    Task ToggleDim()
    {
        _dim?.Dispose();
        _dim = _dim is null ? _di.Resolve<TowerDim>().Dim() : null;
        return Task.CompletedTask;
    }

    async Task GoAwayAsync()
    {
        var gateway = _di.Resolve<HomeGateway>();
        using IDisposable veil = await _di.Resolve<ScreenTransition>().EnterAsync();
        gateway.Exit();
        await Wait.Seconds(CloseUpSeconds);
        gateway.Enter();
    }
}
