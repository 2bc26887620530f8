namespace Lanternloft.UI;

/// <summary>Scales the canvas beside it so that the 1080 x 1920 units that screens are made for always fit.</summary>
public sealed class UICanvasScale : Component
{
    readonly List<UIGraphic> _graphics = [];

    Canvas Scaled => field ??= SceneObject.Get<Canvas>()
        ?? throw new InvalidOperationException($"'{Name}' has a UICanvasScale, but no Canvas to scale.");

    protected override void OnEnable()
    {
        Canvas.Scaling += Handle;
        Handle();
    }

    protected override void OnDisable() => Canvas.Scaling -= Handle;

    void Handle()
    {
        Vector2 fit = Scaled.DisplaySize / RefRes.SizeF;
        float scale = MathF.Min(fit.X, fit.Y);
        if (scale == Scaled.ScaleFactor || scale <= 0) return;
        Scaled.ScaleFactor = scale;

        // Glyphs and soft edges are made for the pixels that they are shown with.
        SceneObject.GetAllDown(_graphics, Search.ActiveAndEnabled);
        foreach (UIGraphic graphic in _graphics) graphic.SetVerticesDirty();
        _graphics.Clear();
    }
}
