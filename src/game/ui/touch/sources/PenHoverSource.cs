namespace Lanternloft.UI;

/// <summary>The one pointer of a pen above the screen. It never presses.</summary>
sealed class PenHoverSource(PointerMgr pointers)
{
    Pointer? _pointer;

    public void UpdateInput(Vector2? position)
    {
        if (position is { } at)
        {
            pointers.Move(_pointer ??= pointers.Create(PointerSource.Pen, at), at);
        }
        else if (_pointer is not null)
        {
            pointers.Put(_pointer, PointerChange.Removed);
            _pointer = null;
        }
    }
}
