namespace Lanternloft.UI;

/// <summary>
/// A component that hears pointers. An event goes to the nearest object at or above the hit that has its handler.
/// </summary>
public interface IUIEventTarget;

/// <summary>Heard by the object under the pointer and by all above it.</summary>
public interface IUIPointerEnter : IUIEventTarget
{
    void OnPointerEnter(UIPointerData pointer);
}

/// <inheritdoc cref="IUIPointerEnter"/>
public interface IUIPointerExit : IUIEventTarget
{
    void OnPointerExit(UIPointerData pointer);
}

public interface IUIPointerDown : IUIEventTarget
{
    void OnPointerDown(UIPointerData pointer);
}

/// <summary>Every press that was heard ends with this, wherever the pointer is by then, also a cancelled one.</summary>
public interface IUIPointerUp : IUIEventTarget
{
    void OnPointerUp(UIPointerData pointer);
}

/// <summary>The pointer was pressed and let go on the same object.</summary>
public interface IUIPointerClick : IUIEventTarget
{
    void OnPointerClick(UIPointerData pointer);
}

/// <summary>A press that may become a drag. Heard on the object that has the <see cref="IUIDrag"/>.</summary>
public interface IUIPotentialDrag : IUIEventTarget
{
    void OnInitializePotentialDrag(UIPointerData pointer);
}

/// <summary>Heard on the object that has the <see cref="IUIDrag"/>.</summary>
public interface IUIBeginDrag : IUIEventTarget
{
    void OnBeginDrag(UIPointerData pointer);
}

/// <summary>A drag that begins takes the press away from a button within.</summary>
public interface IUIDrag : IUIEventTarget
{
    void OnDrag(UIPointerData pointer);
}

/// <inheritdoc cref="IUIBeginDrag"/>
public interface IUIEndDrag : IUIEventTarget
{
    void OnEndDrag(UIPointerData pointer);
}

/// <summary>A drag was let go over this object.</summary>
public interface IUIDrop : IUIEventTarget
{
    void OnDrop(UIPointerData pointer);
}

public interface IUIWheel : IUIEventTarget
{
    /// <param name="notches">Y is positive away from the player.</param>
    void OnWheel(Vector2 notches);
}
