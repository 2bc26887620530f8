using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>The gallery of music boxes, for a player who has finished this month's first and begun the second.</summary>
sealed class MusicBoxShelf : ISandboxShelf
{
    const int BegunLevels = 5;

    public IEnumerable<SandboxFlow> Flows => [new("Music boxes", OpenAsync)];

    static async Task OpenAsync(DiContainer home)
    {
        OrgelEventModel ev = home.Resolve<UserData>().OrgelEvent;
        var finished = OrgelKey.First(OrgelDate.FromTime(Chrono.Now()).CalcMonth());
        OrgelKey begun = finished.NextInCurrentOrNextMonth();
        ev[finished].ForceComplete();
        ev[begun].ForceReset();
        for (byte level = 0; level < BegunLevels; level++) ev[begun].SetCompleted(OrgelUtils.LevelFromIdx(level));

        await home.Resolve<PopupStack>().OpenAsync(
            Address.OrgelGallery, OrgelMonthNeeds.Of(begun.Month, ev), new(new OrgelGalleryArgs(begun, begun)));
    }
}
