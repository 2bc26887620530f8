namespace Lanternloft.UI;

/// <summary>The one pointer of the mouse. A press belongs to the button that began it, and mutes the other.</summary>
sealed class MouseInputSource(PointerMgr pointers)
{
    Pointer? _mousePointer;

    public void UpdateInput(MouseState mouse)
    {
        ButtonState button = _mousePointer is { Secondary: true } ? mouse.Right : mouse.Left;
        bool isPressLost = _mousePointer is { Pressing: true } && !button.Held && !button.Up;
        if (!mouse.IsPresent || isPressLost)
        {
            if (_mousePointer is not null) pointers.Put(_mousePointer, PointerChange.Cancelled);
            _mousePointer = null;
            return;
        }

        Pointer pointer = _mousePointer ??= pointers.Create(PointerSource.Mouse, mouse.Position);
        if (pointer.Pressing || pointer.Ineffective || pointer.IsReturned)
        {
            if (button.Held) pointers.Move(pointer, mouse.Position);
            else LetGo(pointer, mouse.Position);
            return;
        }

        pointers.Move(pointer, mouse.Position);

        // Even a mouse at rest looks again, since lists scroll and panels open under it.
        pointers.Put(pointer, PointerChange.None);
        if (!mouse.Left.Down && !mouse.Right.Down) return;

        pointer.Secondary = !mouse.Left.Down;
        if (ScreenBox.OnBars(ScreenBox.Pixels, mouse.Position)) pointer.Ineffective = true;
        else pointers.Put(pointer, PointerChange.Pressed);
    }

    public void CancelPointer(Pointer pointer)
    {
        if (pointer == _mousePointer) _mousePointer = pointers.Reissue(pointer);
    }

    void LetGo(Pointer pointer, Vector2 position)
    {
        pointer.NewPosition = position;
        pointer.IsReturned = false;
        if (!pointer.Pressing) pointer.Ineffective = false;
        pointers.Put(pointer, PointerChange.Released);
    }
}
