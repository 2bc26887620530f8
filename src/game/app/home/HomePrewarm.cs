using Lanternloft.Content;
using Lanternloft.HUD;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>Starts loading what the player is about to need, while the home makes its entrance.</summary>
public static class HomePrewarm
{
    public static void Run(DiContainer home)
    {
        CommonSfxCatalog.Prewarm();
        EarnParticleCatalog.Prewarm();
        Icons.Prewarm(IconId.White);
        Overlays(home);
        home.Resolve<MoneyBar>().Prewarm();
        NonogramActivityProvider.Prewarm(home.Resolve<UserPref>().SelectedNonogramSkinKey.Value);
    }

    internal static void Overlays(DiContainer di)
    {
        di.Resolve<PanelFramePool>().Prewarm();
        di.Resolve<Spinner>().Prewarm();
        di.Resolve<Noticer>().Prewarm();
        di.Resolve<ScreenTransition>().Prewarm();
    }
}
