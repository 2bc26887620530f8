using Lanternloft.Services;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

public sealed class DizirPopupOpener(PopupStack popupStack)
{
    /// <summary>For the screen that is open now.</summary>
    public static DizirPopupOpener Get() => SceneContextRegistry.Last.Container!.Instantiate<DizirPopupOpener>();

    /// <summary>Ends when the console is open. Does nothing unless the device is a tester's.</summary>
    public Task OpenAsync() => CandyCheck.IsApproved() ? popupStack.OpenAsync(Address.DizirPopup) : Task.CompletedTask;
}

/// <summary>Makes the <see cref="Clickable"/> beside it open the developer console, on a tester's device.</summary>
public sealed class DizirButton : Component, IClickableClickHandler
{
    public void OnClick(Clickable clickable, UIPointerData pointer)
    {
        if (CandyCheck.IsApproved()) DizirPopupOpener.Get().OpenAsync().Forget();
    }
}
