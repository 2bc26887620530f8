namespace Lanternloft.World;

/// <summary>The camera that shows the tower, and the sky that goes wherever it goes.</summary>
public sealed class WorldCamera : Component, IDisposable
{
    const float RoofBelowEdge = 0.3f;
    const float HeldRoofZ = 1;

    [TemplateField] Camera _camera = null!;
    [TemplateField] Node _sky = null!;

    public static WorldCamera? Instance { get; private set; }

    public Camera Camera => _camera;

    public Node Sky => _sky;

    /// <summary>The one that exists, or else a new one.</summary>
    public static WorldCamera Raise() => Instance is { IsDoomed: false, SceneObject.IsDoomed: false } standing
        ? standing
        : BuiltIn.Instantiate<WorldCamera>(nameof(WorldCamera), parent: null);

    /// <summary>Shows only sky, with the roof just out of sight below it.</summary>
    public void FrameRoof(float roofY)
    {
        _camera.OrthographicSize = _camera.CalcRefOrthoSize();
        _camera.Node.SetWPosY(roofY + _camera.OrthographicSize + RoofBelowEdge);
    }

    /// <inheritdoc cref="FrameRoof(float)"/>
    public void FrameRoof(Node roof) => FrameRoof(roof.Position.Y);

    /// <summary>Frames the roof, and makes it ride along with the camera.</summary>
    public void HoldRoof(Node roof, float roofY)
    {
        FrameRoof(roofY);
        roof.SetParent(_camera.Node);
        roof.LocalPosition = new Vector3(0, -(_camera.OrthographicSize + RoofBelowEdge), HeldRoofZ);
    }

    public void Dispose()
    {
        if (this.IsAlive()) SceneObject.Destroy();
    }

    protected override void OnAwake() => Instance = this;

    protected override void OnDestroy()
    {
        if (Instance == this) Instance = null;
    }
}

/// <summary>Keeps a camera between the side bars.</summary>
public sealed class LetterboxedCamera : Component
{
    [TemplateField] Camera _camera = null!;

    protected override void OnEnable() => OnUpdate();

    protected override void OnUpdate() => _camera.Viewport = ScreenBox.Viewport;
}
