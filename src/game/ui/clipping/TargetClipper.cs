namespace Lanternloft.UI;

/// <summary>
/// Cuts chosen graphics to its rectangle, wherever in the canvas they stand. It culls none and stops no pointer.
/// </summary>
public sealed class TargetClipper : Component
{
    [TemplateField] List<UIGraphic> _targets = [];

    Canvas? _rootCanvas;

    /// <inheritdoc cref="Clipper.padding"/>
    [TemplateField] public Vector4 padding { get; set; }

    /// <inheritdoc cref="Clipper.softness"/>
    [TemplateField] public Vector2 softness { get; set; }

    public void AddGraphicsInChildren(SceneObject root) =>
        _targets.AddRange(root.GetGraphicsInChildrenShared(includeInactive: true));

    internal void PerformClipping()
    {
        _targets.RemoveAll(static target => !target.IsAlive());
        if (_targets.Count == 0) return;

        _rootCanvas ??= this.RequireUpwards<Canvas>().Root;
        RectF clip = CanvasUtils.BoundingRect(Rect!, new(_rootCanvas.Node.WorldToLocal), padding, out _);
        foreach (UIGraphic target in _targets)
        {
            target.Renderer.ClipTo(clip);
            target.Renderer.ClipSoftness = softness;
        }
    }

    protected override void OnEnable() => UIClipRegistry.RegisterClipper(this);

    protected override void OnDisable()
    {
        UIClipRegistry.UnregisterClipper(this);
        foreach (UIGraphic target in _targets)
            if (target.IsAlive()) target.SceneObject.Get<ElementRenderer>()?.Unclip();
    }

    protected override void OnParentChanged() => _rootCanvas = null;
}
