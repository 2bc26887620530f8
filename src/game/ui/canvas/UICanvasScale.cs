namespace Lanternloft.UI;

/// <summary>Scales the root canvas beside it so that the 1080 x 1920 units that screens are made for always fit.</summary>
public sealed class UICanvasScale : Component
{
    /// <summary>Of a canvas in the world: its glyphs are made for a view that is this many of its units wide.</summary>
    [TemplateField] float _unitsAcross;

    Canvas Scaled => field ??= SceneObject.Get<Canvas>()
        ?? throw new InvalidOperationException($"'{Name}' has a UICanvasScale, but no Canvas to scale.");

    public float CalcScaleFactor()
    {
        if (Scaled.Mode == CanvasMode.World) return _unitsAcross > 0 ? ScreenBox.Pixels.Width / _unitsAcross : 1;

        Vector2 fit = Scaled.DisplaySize / RefRes.SizeF;
        return MathF.Min(fit.X, fit.Y);
    }

    protected override void OnEnable()
    {
        Handle();
        Canvas.Scaling += Handle;
    }

    protected override void OnDisable() => Canvas.Scaling -= Handle;

    void Handle()
    {
        if (!Scaled.IsRoot) return;

        Scaled.ReferencePixelsPerUnit = Sprite.DefaultPixelsPerUnit;
        float scale = CalcScaleFactor();
        if (scale == Scaled.ScaleFactor || scale <= 0) return;
        Scaled.ScaleFactor = scale;

        // Glyphs and soft edges are made for the pixels that they are shown with.
        foreach (UIGraphic graphic in SceneObject.GetGraphicsInChildrenShared(includeInactive: false))
            graphic.SetVerticesDirty();
    }
}
