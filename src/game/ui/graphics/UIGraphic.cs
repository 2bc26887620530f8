namespace Lanternloft.UI;

/// <summary>
/// Anything that is drawn on a canvas. Changes only mark it dirty; its mesh is built once, just before the frame is drawn.
/// </summary>
public abstract class UIGraphic : Component
{
    static readonly MeshBuilder _builder = new();
    static readonly Mesh _built = new();

    [TemplateField] Color _color = Color.White;
    [TemplateField] bool _raycastTarget;
    [TemplateField] Vector4 _raycastInset;

    bool _isVerticesDirty, _isMaterialDirty;
    Clipper? _clipper;

    public virtual Color color
    {
        get => _color;
        set => SetShape(ref _color, value);
    }

    /// <summary>Whether pointers hit its rectangle, which then also hides what lies below from them.</summary>
    public bool raycastTarget
    {
        get => _raycastTarget;
        set
        {
            _raycastTarget = value;
            SetRaycastDirty();
        }
    }

    /// <summary>Shrinks the rectangle that is hit by (left, bottom, right, top); negative values grow it.</summary>
    public Vector4 raycastInset
    {
        get => _raycastInset;
        set => _raycastInset = value;
    }

    /// <summary>The nearest enabled canvas.</summary>
    public Canvas? canvas
    {
        get => field ??= SceneObject.GetUp<Canvas>(Search.Enabled);
        private set;
    }

    public ElementRenderer Renderer => field ??= SceneObject.Get<ElementRenderer>() ?? SceneObject.Add<ElementRenderer>();

    public virtual Texture mainTexture => Texture.White;

    /// <summary>The rectangle to fill, in the units of the mesh.</summary>
    protected RectF Area => Rect?.LocalRect ?? default;

    protected float pixelsPerUnit => canvas?.ScaleFactor ?? 1;

    internal bool IsQueued { get; set; }

    public virtual void SetVerticesDirty()
    {
        _isVerticesDirty = true;
        UIRebuildQueue.QueueGraphic(this);
    }

    public void SetMaterialDirty()
    {
        _isMaterialDirty = true;
        UIRebuildQueue.QueueGraphic(this);
    }

    public void SetAllDirty()
    {
        SetVerticesDirty();
        SetMaterialDirty();
        SetRaycastDirty();
    }

    public void SetRaycastDirty() => QuickRaycast.SetTarget(this, IsActive && _raycastTarget);

    internal void Rebuild()
    {
        (bool vertices, bool material) = (_isVerticesDirty, _isMaterialDirty);
        _isVerticesDirty = _isMaterialDirty = false;
        if (vertices) UpdateGeometry();
        if (material) Renderer.Texture = mainTexture;
    }

    internal void FindClipper()
    {
        Clipper? nearest = IsActive ? Clipper.Above(Node) : null;
        if (nearest == _clipper) return;

        _clipper?.Remove(this);
        _clipper = nearest;
        _clipper?.Add(this);
    }

    /// <summary>Describes the graphic to an empty builder.</summary>
    protected abstract void OnPopulateMesh(Color color, MeshBuilder builder);

    /// <summary>For setters: stores a value that the mesh depends on, and asks for a new mesh if it differs.</summary>
    protected void SetShape<T>(ref T stored, T value)
    {
        if (EqualityComparer<T>.Default.Equals(stored, value)) return;
        stored = value;
        SetVerticesDirty();
    }

    /// <summary>The nearest corner of a window pixel to a point of the mesh, where the graphic stands at present.</summary>
    protected Vector2 SnapToPixels(Vector2 point)
    {
        if (canvas?.Camera is not { } camera) return point;

        Vector2 pixel = Vector2.Round(camera.WorldToScreen(Node.ToWorld(new Vector3(point, 0))));
        return Node.ToLocal(camera.ScreenToWorld(pixel)).AsVector2();
    }

    protected override void OnEnable() => Settle();

    protected override void OnDisable()
    {
        SetRaycastDirty();
        FindClipper();
        if (SceneObject.Get<ElementRenderer>() is { } renderer) renderer.Clear();
    }

    protected override void OnParentChanged() => Settle();

    protected override void OnCanvasChanged() => Settle();

    protected override void OnRectResized() => SetVerticesDirty();

    protected override void OnAnimated() => SetAllDirty();

    void Settle()
    {
        canvas = null;
        FindClipper();
        SetAllDirty();
    }

    void UpdateGeometry()
    {
        _builder.SetUp_Empty();
        _builder.Feather = 1 / pixelsPerUnit;
        OnPopulateMesh(color, _builder);
        _builder.Fill(_built);
        Renderer.SetMesh(_built);
    }
}
