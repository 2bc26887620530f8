using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.UI;

/// <summary>The graphics that pointers can hit, by their nearest canvas.</summary>
static class RaycastableRegistry
{
    static readonly Dictionary<Canvas, HashSet<UIGraphic>> _byCanvas = [];

    /// <summary>A canvas without a hit tester gets one, so that no template can forget it.</summary>
    public static void Register(Canvas canvas, UIGraphic graphic)
    {
        if (!_byCanvas.TryGetValue(canvas, out HashSet<UIGraphic>? graphics))
        {
            _byCanvas[canvas] = graphics = [];
            canvas.Destroyed += static gone => _byCanvas.Remove((Canvas)gone);
            if (canvas.SceneObject.Get<UIGraphicHitTester>() is null) canvas.SceneObject.Add<UIGraphicHitTester>();
        }
        graphics.Add(graphic);
    }

    public static void Unregister(Canvas canvas, UIGraphic graphic) => _byCanvas.GetValueOrDefault(canvas)?.Remove(graphic);

    public static bool TryGetForCanvas(Canvas canvas, [NotNullWhen(true)] out HashSet<UIGraphic>? graphics) =>
        _byCanvas.TryGetValue(canvas, out graphics);
}

/// <summary>Keeps one graphic registered with one canvas at most.</summary>
struct RaycastRegisterLink
{
    Canvas? _canvas;

    /// <summary>Follows the graphic's canvas, its activity and its raycast flag.</summary>
    public void Reset(UIGraphic graphic)
    {
        Canvas? canvas = graphic is { raycastTarget: true, SceneObject: not null, IsActive: true } ? graphic.canvas : null;
        if (canvas == _canvas) return;

        if (_canvas is not null) RaycastableRegistry.Unregister(_canvas, graphic);
        _canvas = canvas;
        if (canvas is not null) RaycastableRegistry.Register(canvas, graphic);
    }
}
