using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>A small scene behind a window, which is tapped, dragged and pinched as the world is.</summary>
sealed class GestureSheet : Component
{
    const float LeastZoom = 0.7f, MostZoom = 3;
    const float WheelSpeed = 600;

    [TemplateField] RectNode _window = null!, _scene = null!, _paw = null!;
    [TemplateField] RectNode[] _dots = [];
    [TemplateField] LText _gesture = null!, _pointer = null!;

    readonly ScrollBody _body = new();
    TouchManager? _touch;
    Vector2 _moved;

    Camera Camera => CanvasUtils.ResolveCamera(this);

    float PxPerUnit => CanvasUtils.ResolveRootCanvas(this)!.ScaleFactor;

    Vector2 Extent => _window.LocalRect.Size;

    float Zoom => _scene.LocalScale.X;

    protected override void OnEnable()
    {
        SceneObject.GetUp<PageStage>()?.Window = _window;
        _touch = SceneObject.GetUp<UIInput>()?.Touch;
        if (_touch is null) return;

        _touch.Gestures.Scroll.Moving = () => _body.Flinging(PxPerUnit);
        _touch.Gestures.Scroll.StateChanged += Follow;
        _touch.Gestures.Tap.Tapped += LeavePaw;
        _touch.WorldWheeled += Roll;
    }

    protected override void OnDisable()
    {
        if (_touch is null) return;

        _touch.Gestures.Scroll.Moving = null;
        _touch.Gestures.Scroll.StateChanged -= Follow;
        _touch.Gestures.Tap.Tapped -= LeavePaw;
        _touch.WorldWheeled -= Roll;
    }

    protected override void OnLateUpdate()
    {
        _scene.AnchoredPosition = _body.Dragging
            ? _body.Drag(RangeOf(0), RangeOf(1), _moved, HeldClock.Step, Extent)
            : _body.Simulate(RangeOf(0), RangeOf(1), _scene.AnchoredPosition, HeldClock.Step, PxPerUnit);
        _moved = Vector2.Zero;
        if (_touch is not null) ShowPointers(_touch);
    }

    void Follow(GestureState state)
    {
        if (state == GestureState.Began) _body.Begin(RangeOf(0), RangeOf(1), _scene.AnchoredPosition, Extent);
        else if (state.IsDone() && _body.Dragging) _body.Release(RangeOf(0), RangeOf(1), Extent, PxPerUnit);
        if (state != GestureState.Changed) return;

        ScrollGesture scroll = _touch!.Gestures.Scroll;
        Vector2 focus = InWindow(scroll.Focus);
        _moved += focus - InWindow(scroll.Focus - scroll.Delta);
        if (MathF.Abs(scroll.Scale - 1) > 0.0001f) ZoomAround(focus, scroll.Scale);
        else if (scroll.Delta.Length() > 0.5f) _gesture.SetMarkup(scroll.Fingers > 1 ? "Panned" : "Dragged");
    }

    void ZoomAround(Vector2 focus, float factor)
    {
        float zoom = Math.Clamp(Zoom * factor, LeastZoom, MostZoom);
        Vector2 at = _scene.AnchoredPosition = focus + (_scene.AnchoredPosition - focus) * (zoom / Zoom);
        _scene.LocalScale = new Vector3(zoom, zoom, 1);
        _body.Hold(Axis.X, RangeOf(0), at.X, Extent.X);
        _body.Hold(Axis.Y, RangeOf(1), at.Y, Extent.Y);
        _gesture.SetMarkup($"Zoomed to {zoom * 100:0} %");
    }

    void Roll(Vector2 notches) => _body.Velocity -= notches * WheelSpeed;

    void LeavePaw(Vector2 screen)
    {
        if (_scene.TryToLocal(screen, Camera, out Vector2 at)) _paw.AnchoredPosition = at;
        _gesture.SetMarkup("Tapped");
    }

    void ShowPointers(TouchManager touch)
    {
        int shown = 0;
        string what = "No pointer";
        foreach (Pointer pointer in touch.Pointers)
        {
            what = Describe(pointer);
            if (shown < _dots.Length && (pointer.Pressing || pointer.Id.Source() == PointerSource.Pen))
                _dots[shown++].AnchoredPosition = InWindow(pointer.Position);
        }

        _pointer.SetMarkup(what);
        for (int i = 0; i < _dots.Length; i++) _dots[i].SceneObject.SetActive(i < shown);
    }

    static string Describe(Pointer pointer) => pointer.Id.Source() switch
    {
        PointerSource.Mouse => !pointer.Pressing ? "Mouse" : pointer.Secondary ? "Right button" : "Left button",
        PointerSource.Pen => "Hovering pen",
        _ => pointer.Stylus ? "Pen" : pointer.MadeUp == MadeUp.None ? "Finger" : "Made-up fingers",
    };

    Vector2 InWindow(Vector2 screen) => _window.TryToLocal(screen, Camera, out Vector2 local) ? local : default;

    ScrollRange RangeOf(int axis)
    {
        float slack = MathF.Max(0, _scene.LocalRect.Size[axis] * Zoom - Extent[axis]) / 2;
        return new ScrollRange(-slack, slack);
    }
}
