namespace Lanternloft.UI;

/// <summary>
/// Leaves a mark wherever the player presses within its rectangle. Each mark plays its own motion when enabled.
/// </summary>
public sealed class TapStamps : Component
{
    /// <summary>Only presses that hit this or something below it count.</summary>
    [TemplateField] Node _within = null!;

    /// <summary>Its children, which are used in turn.</summary>
    [TemplateField] RectNode[] _marks = [];

    TouchManager? _touch;
    int _next;

    protected override void OnEnable()
    {
        _touch = SceneObject.GetUp<UICanvas>()?.Input.Touch;
        _touch?.Pressed += Stamp;
    }

    protected override void OnDisable()
    {
        _touch?.Pressed -= Stamp;
        foreach (RectNode mark in _marks) mark.SetGOActive(false);
    }

    void Stamp(PointerPress press)
    {
        if (press.At.target is not { } hit || !hit.Node.IsWithin(_within)) return;

        Camera? camera = SceneObject.GetUp<Canvas>()?.Camera;
        if (!Rect!.TryToLocal(press.At.screenPosition, camera, out Vector2 point) || !Rect.LocalRect.Contains(point)) return;

        RectNode mark = _marks[_next];
        _next = (_next + 1) % _marks.Length;
        mark.LocalPosition = point.To3();
        mark.GOOffAndOn();
    }
}
