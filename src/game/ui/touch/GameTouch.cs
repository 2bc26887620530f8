namespace Lanternloft.UI;

public static class GameTouch
{
    /// <summary>The application's touch manager, for code outside all scopes. None before the boot has made it.</summary>
    public static TouchManager? Find() =>
        ProjectContext.IsInitialized(out ProjectContext? app) && app.Container?.TryResolve(out TouchManager? touch) == true
            ? touch
            : null;
}
