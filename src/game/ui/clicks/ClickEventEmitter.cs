namespace Lanternloft.UI;

/// <summary>Reports its code on each click of the <see cref="Clickable"/> beside it, which is the sender.</summary>
public sealed class ClickEventEmitter : EventEmitter, IClickableClickHandler
{
    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) => Emit(clickable);
}
