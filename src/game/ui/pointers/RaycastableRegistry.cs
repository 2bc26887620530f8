using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.UI;

/// <summary>The graphics that pointers can hit, by their nearest canvas. Graphics enter and leave by themselves.</summary>
public static class RaycastableRegistry
{
    static readonly Dictionary<Canvas, HashSet<UIGraphic>> _byCanvas = [];

    public static void Register(Canvas canvas, UIGraphic graphic)
    {
        if (!_byCanvas.TryGetValue(canvas, out HashSet<UIGraphic>? graphics)) _byCanvas[canvas] = graphics = [];
        graphics.Add(graphic);
    }

    public static void Unregister(Canvas canvas, UIGraphic graphic)
    {
        if (TryGetForCanvas(canvas, out var graphics) && graphics.Remove(graphic) && graphics.Count == 0) _byCanvas.Remove(canvas);
    }

    public static bool TryGetForCanvas(Canvas canvas, [NotNullWhen(true)] out HashSet<UIGraphic>? graphics) =>
        _byCanvas.TryGetValue(canvas, out graphics);
}
