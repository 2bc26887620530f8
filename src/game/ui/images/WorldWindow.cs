namespace Lanternloft.UI;

/// <summary>Shows a little world of its own in the texture image beside it, through a camera of its own.</summary>
public sealed class WorldWindow : Component
{
    const float Distance = 40;

    static readonly List<WorldWindow?> _plots = [];

    InstanceHolder<RenderTexture> _picture;

    /// <summary>Far from all other worlds.</summary>
    public Node World { get; private set; } = null!;

    public Camera Camera { get; private set; } = null!;

    public void LookAt(Vector2 center, float width)
    {
        Camera.Node.LocalPosition = new(center, 0);
        Camera.OrthographicSize = width / 2 / Camera.Aspect;
    }

    protected override void OnAwake()
    {
        if (!_plots.Contains(null)) _plots.Add(null);
        int plot = _plots.IndexOf(null);
        _plots[plot] = this;

        World = new SceneObject(nameof(WorldWindow)).Node;
        World.LocalPosition = new((plot + 1) * Distance, 0, 0);
        Camera = new SceneObject(nameof(Camera), World).Add<Camera>();
        Camera.CullingMask = ~(1 << Layers.UI | 1 << Layers.Letterbox);
        (Camera.Depth, Camera.Background) = (-100, Color.Clear);
        Camera.Aspect = Rect!.LocalRect.Width / Rect.LocalRect.Height;
        FitPicture();
    }

    protected override void OnLateUpdate() => FitPicture();

    protected override void OnDestroy()
    {
        _plots[_plots.IndexOf(this)] = null;
        if (World.IsAlive()) World.SceneObject.DestroyNow();
        _picture.Clear();
    }

    void FitPicture()
    {
        var image = SceneObject.Get<UIRuntimeTextureImage>()!;
        float pixelsPerUnit = image.canvas?.Camera is { } screen
            ? Node.WorldScale.Y * screen.PixelRect.Height / (2 * screen.OrthographicSize)
            : 1;
        Vector2 size = Vector2.Clamp(Vector2.Round(Rect!.LocalRect.Size * pixelsPerUnit), Vector2.One, new(4096));
        if (size == _picture.Instance?.Size) return;

        _picture.Set(new((int)size.X, (int)size.Y));
        image.Texture = Camera.Target = _picture.Instance;
    }
}
