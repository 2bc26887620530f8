using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>Opens the pages of tips. The play's clock stands while they are read.</summary>
public sealed partial class NonogramTipButton : Component, IClickableClickHandler
{
    // The gallery shows this button without a play.
    [Inject] NonogramContext? _ctx;
    [Inject] PopupStack _popupStack;

    bool _isOpen;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer)
    {
        if (_ctx is not null && !_isOpen) OpenAsync(_ctx).Forget();
    }

    async Task OpenAsync(NonogramContext ctx)
    {
        _isOpen = true;
        try
        {
            using Undo pause = ctx.Activity.PauseTimer();
            SceneObject tips = await _popupStack.OpenAsync(Address.NonogramTips, owner: ctx.Activity);
            await Wait.While(() => tips.IsAlive(), Lifetime);
        }
        finally
        {
            _isOpen = false;
        }
    }
}
