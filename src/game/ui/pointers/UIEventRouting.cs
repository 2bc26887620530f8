namespace Lanternloft.UI;

public enum PointerEventKind : byte { Exit, Enter, Down, InitializeDrag, BeginDrag, Drag, Up, Click, Drop, EndDrag }

/// <param name="Target">The object whose handlers hear of it.</param>
public readonly record struct PointerEvent(PointerEventKind Kind, SceneObject Target, UIPointerData Data);

/// <summary>Finds the handlers of pointer events and calls them.</summary>
public static class UIEventRouting
{
    /// <summary>The nearest object, from the given one upwards, that has an enabled handler of that kind.</summary>
    public static SceneObject? GetEventHandler<T>(SceneObject? from) where T : class, IUIEventTarget =>
        from.IsAlive() && from.ActiveInHierarchy ? (from.GetUp<T>(Search.ActiveAndEnabled) as Component)?.SceneObject : null;

    /// <summary>Delivers events in order, but one click a frame at most: two fingers must not answer "yes" and "no".</summary>
    /// <param name="clickStamp">The caller's memory of the frame of the last click.</param>
    public static void Emit(List<PointerEvent> events, ref int clickStamp)
    {
        foreach (PointerEvent each in events)
        {
            if (each.Kind == PointerEventKind.Click) EmitClick(each, ref clickStamp);
            else Execute(each);
        }
    }

    /// <returns>Whether any handler heard it.</returns>
    public static bool Execute(PointerEvent e) => e.Kind switch
    {
        PointerEventKind.Exit => Send<IUIPointerExit>(e, static (handler, data) => handler.OnPointerExit(data)),
        PointerEventKind.Enter => Send<IUIPointerEnter>(e, static (handler, data) => handler.OnPointerEnter(data)),
        PointerEventKind.Down => Send<IUIPointerDown>(e, static (handler, data) => handler.OnPointerDown(data)),
        PointerEventKind.InitializeDrag =>
            Send<IUIPotentialDrag>(e, static (handler, data) => handler.OnInitializePotentialDrag(data)),
        PointerEventKind.BeginDrag => Send<IUIBeginDrag>(e, static (handler, data) => handler.OnBeginDrag(data)),
        PointerEventKind.Drag => Send<IUIDrag>(e, static (handler, data) => handler.OnDrag(data)),
        PointerEventKind.Up => Send<IUIPointerUp>(e, static (handler, data) => handler.OnPointerUp(data)),
        PointerEventKind.Click => Send<IUIPointerClick>(e, static (handler, data) => handler.OnPointerClick(data)),
        PointerEventKind.Drop => Send<IUIDrop>(e, static (handler, data) => handler.OnDrop(data)),
        PointerEventKind.EndDrag => Send<IUIEndDrag>(e, static (handler, data) => handler.OnEndDrag(data)),
        _ => throw new ArgumentOutOfRangeException(nameof(e), e.Kind, "There is no such kind of pointer event."),
    };

    /// <summary>Calls the target's enabled handlers of one kind. One that throws is logged, and the others still hear.</summary>
    /// <returns>Whether there was any.</returns>
    public static bool Execute<T, TData>(SceneObject? target, TData data, Action<T, TData> call) where T : class, IUIEventTarget
    {
        if (!target.IsAlive()) return false;

        bool isHandled = false;
        using var _ = CompBuf.GetComponents(target, out List<T> handlers);
        foreach (T handler in handlers)
        {
            if (handler is not Component { IsActive: true }) continue;

            isHandled = true;
            try
            {
                call(handler, data);
            }
            catch (Exception error)
            {
                L.E(error, handler);
            }
        }
        return isHandled;
    }

    static void EmitClick(PointerEvent click, ref int clickStamp)
    {
        string? path = Trace.Recording && click.Target.IsAlive() ? Trace.PathOf(click.Target.Node) : null;
        if (clickStamp == Clocks.Frame + 1)
        {
            Trace.Event(TraceEvent.ClickDropped, path);
            return;
        }

        Trace.Event(TraceEvent.Click, path);
        if (Execute(click)) clickStamp = Clocks.Frame + 1;
        else Trace.Event(TraceEvent.ClickUnheard, path);
    }

    static bool Send<T>(PointerEvent e, Action<T, UIPointerData> call) where T : class, IUIEventTarget =>
        Execute(e.Target, e.Data, call);
}
