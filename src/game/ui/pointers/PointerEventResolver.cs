using static Lanternloft.UI.UIEventRouting;

namespace Lanternloft.UI;

/// <summary>Turns the raw fingers, mouse and wheel into presses, drags and clicks. One of it serves all canvases.</summary>
public sealed class PointerEventResolver : Component
{
    const float OwnDragPixels = 10;

    // A drag that would take the press from a button must be meant: a fortieth of the content's width.
    const float ForeignDragShare = 1 / 40f;

    readonly Dictionary<int, UIPointerData> _pointers = [];
    int _lastClickFrame = -1;

    protected override void OnUpdate()
    {
        for (int i = 0; i < RawInput.Contacts.Count; i++)
            Resolve(RawInput.Contacts[i]);

        if (RawInput.Wheel == Vector2.Zero || !RawInput.Mouse.IsPresent) return;
        SceneObject? scrolled = GetEventHandler<IUIWheel>(QuickRaycast.Raycast(RawInput.Mouse.Position).target);
        Execute(scrolled, RawInput.Wheel, static (IUIWheel handler, Vector2 notches) => handler.OnWheel(notches));
    }

    void Resolve(TouchPoint contact)
    {
        if (contact.Phase == TouchPhase.Stationary) return;
        if (!_pointers.TryGetValue(contact.Id, out UIPointerData? pointer))
            _pointers[contact.Id] = pointer = new UIPointerData { pointerId = PointerSourceUtils.Issue(PointerSource.Touch) };

        pointer.delta = contact.Phase == TouchPhase.Began ? Vector2.Zero : contact.Position - pointer.position;
        pointer.position = contact.Position;
        pointer.cancelled = contact.Phase == TouchPhase.Cancelled;
        pointer.currentRaycast = pointer.cancelled ? default : QuickRaycast.Raycast(contact.Position);

        if (contact.Phase == TouchPhase.Began) Press(pointer);
        else if (!pointer.cancelled) Drag(pointer);
        if (contact.IsLifted) Release(pointer);
    }

    static void Press(UIPointerData pointer)
    {
        SceneObject? hit = pointer.currentRaycast.target;
        pointer.pressRaycast = pointer.currentRaycast;
        pointer.eventCamera = pointer.currentRaycast.collider?.canvas?.Camera;
        pointer.useDragThreshold = true;
        pointer.dragging = false;
        pointer.clickTarget = GetEventHandler<IUIPointerClick>(hit);
        pointer.pressTarget = GetEventHandler<IUIPointerDown>(hit) ?? pointer.clickTarget;
        pointer.dragTarget = GetEventHandler<IUIDrag>(hit);
        Send<IUIPointerDown>(pointer.pressTarget, pointer, static (handler, data) => handler.OnPointerDown(data));
    }

    static void Drag(UIPointerData pointer)
    {
        if (pointer.delta == Vector2.Zero || !pointer.dragTarget.IsAlive()) return;

        if (!pointer.dragging)
        {
            bool isOwn = pointer.pressTarget == pointer.dragTarget;
            float threshold = isOwn ? OwnDragPixels : GameWindow.ContentBox.Width * ForeignDragShare;
            float moved = Vector2.Distance(pointer.position, pointer.pressRaycast.screenPosition);
            if (pointer.useDragThreshold && moved < threshold) return;

            pointer.dragging = true;
            Send<IUIBeginDrag>(pointer.dragTarget, pointer, static (handler, data) => handler.OnBeginDrag(data));
            if (!isOwn) EndPress(pointer);
        }
        Send<IUIDrag>(pointer.dragTarget, pointer, static (handler, data) => handler.OnDrag(data));
    }

    void Release(UIPointerData pointer)
    {
        SceneObject? clicked = pointer.clickTarget;
        EndPress(pointer);

        // Two fingers that are lifted together must not answer both "yes" and "no".
        bool isClick = clicked is not null && clicked == GetEventHandler<IUIPointerClick>(pointer.currentRaycast.target);
        if (isClick && _lastClickFrame != Clocks.Frame)
        {
            _lastClickFrame = Clocks.Frame;
            Send<IUIPointerClick>(clicked, pointer, static (handler, data) => handler.OnPointerClick(data));
        }

        if (pointer.dragging) Send<IUIEndDrag>(pointer.dragTarget, pointer, static (handler, data) => handler.OnEndDrag(data));
        (pointer.dragging, pointer.dragTarget) = (false, null);
    }

    static void EndPress(UIPointerData pointer)
    {
        Send<IUIPointerUp>(pointer.pressTarget, pointer, static (handler, data) => handler.OnPointerUp(data));
        pointer.pressTarget = pointer.clickTarget = null;
    }

    static void Send<T>(SceneObject? target, UIPointerData pointer, Action<T, UIPointerData> call)
        where T : class, IUIEventTarget => Execute(target, pointer, call);
}
