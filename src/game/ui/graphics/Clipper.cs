namespace Lanternloft.UI;

/// <summary>Cuts the graphics below it to its rectangle, for the eye and for pointers. Clippers within clippers add up.</summary>
public sealed class Clipper : Component, IRaycastFilter
{
    static readonly List<Clipper> _enabled = [];

    [TemplateField] Vector4 _padding;
    [TemplateField] Vector2 _softness;

    readonly HashSet<UIGraphic> _graphics = [];
    RectF? _applied;

    public bool IsLocationValid(Vector2 screen, Camera? camera) => Rect!.Contains(screen, camera, _padding);

    internal static Clipper? Above(Node node) => node.Parent?.SceneObject.GetUp<Clipper>(Search.Enabled);

    internal static void PerformClipping()
    {
        foreach (Clipper clipper in _enabled) clipper.Apply();
    }

    internal void Add(UIGraphic graphic)
    {
        _graphics.Add(graphic);
        _applied = null;
    }

    internal void Remove(UIGraphic graphic)
    {
        _graphics.Remove(graphic);
        if (graphic.SceneObject.Get<ElementRenderer>() is { } renderer) renderer.Unclip();
    }

    protected override void OnEnable()
    {
        _enabled.Add(this);
        HandOutGraphics();
    }

    protected override void OnDisable()
    {
        _enabled.Remove(this);
        HandOutGraphics();
    }

    void HandOutGraphics()
    {
        List<UIGraphic> below = [];
        SceneObject.GetAllDown(below, Search.ActiveAndEnabled);
        foreach (UIGraphic graphic in below) graphic.FindClipper();
    }

    void Apply()
    {
        if (SceneObject.GetUp<Canvas>(Search.Enabled) is not { } canvas) return;

        RectF clip = AreaIn(canvas.Root.Node);
        if (clip == _applied) return;

        _applied = clip;
        foreach (UIGraphic graphic in _graphics)
        {
            graphic.Renderer.ClipTo(clip);
            graphic.Renderer.ClipSoftness = _softness;
        }
    }

    RectF AreaIn(Node root)
    {
        RectF own = Rect!.LocalRect.Inset(_padding);
        Vector2 a = root.ToLocal(Node.ToWorld(new Vector3(own.Min, 0))).AsVector2();
        Vector2 b = root.ToLocal(Node.ToWorld(new Vector3(own.Max, 0))).AsVector2();
        RectF area = RectF.Between(Vector2.Min(a, b), Vector2.Max(a, b));
        return Above(Node) is { } outer ? area.Intersect(outer.AreaIn(root)) : area;
    }
}
