using Lanternloft.GameRules;
using Lanternloft.GameSetup;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

/// <summary>A bare home in which popups are opened, tapped and read by name.</summary>
class SettingsStage(string steps = "TutorialDone true") : HomeStage(PlayerAfter(steps))
{
    public static UserData PlayerAfter(string steps) => Populator.Newb(new GameDate(1)).Apply(steps).Data;

    public SceneObject Open(Address popup, ArgumentArray args = default)
    {
        SceneObject opened = Finish(Get<PopupStack>().OpenAsync(popup, args));
        Pass(seconds: 0.5);
        return opened;
    }

    public void Walk(params string[] lines) => Play(new Devtools.Walk(string.Join('\n', lines), "test").Script);
}
