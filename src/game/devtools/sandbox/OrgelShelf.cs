using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.GameSetup;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>The music box's screen at different times of its week, and its questions.</summary>
public sealed class OrgelShelf : ISandboxShelf
{
    public IEnumerable<SandboxFlow> Flows =>
    [
        new("MusicBox", di => OpenAsync(di, solved: 5)),
        new("NewOrnament", di => OpenAsync(di, solved: 8, placed: (OrgelLevel)7)),
        new("LastOrnament", di => OpenAsync(di, solved: OrgelState.LevelCount, placed: OrgelLevel.Last)),
        new("Filberts", di => di.Resolve<PopupStack>().OpenAsync(Address.OrgelFilbertPopup)),
        new("EarlyPicture", AskForPreaccessAsync),
    ];

    static Task OpenAsync(DiContainer di, int solved, OrgelLevel? placed = null)
    {
        di.Resolve<HomeStore>().OrgelIntroSeen = IntroPart.Intro03;
        OrgelDate today = OrgelDate.FromTime(Chrono.Now());
        OrgelKey box = OrgelKey.First(today.CalcMonth());
        OrgelWeek.Solve(di.Resolve<OrgelEventModel>().Unlock(box, today.AddDays(-6), replaceCurrent: true), solved);
        return di.Resolve<ActivityManager>().OpenAsync(Address.OrgelActivity, new(new OrgelActivityOpts(box, placed)));
    }

    static async Task AskForPreaccessAsync(DiContainer di)
    {
        SceneObject popup = await di.Resolve<PopupStack>().OpenAsync(Address.OrgelPreaccess);
        popup.Get<OrgelPreaccessPopup>()!.FillContent(Chrono.Now() + Second._1H * 7, gemAccessible: true);
    }
}
