using Lanternloft.App;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Devtools;

/// <summary>The words with which a walk does at home what no screen offers.</summary>
static class HomeWords
{
    public static ScriptWord[] All =>
    [
        new("look NAME", line => Wear(LookOf(line))),
        new("relaunch", _ => RelaunchAsync),
    ];

    static DiContainer? Home => ProjectContext.Instance?.Container?.Resolve<HomeKeeper>().Home?.Container;

    static TowerSkinKey LookOf(ScriptLine line) => Enum.TryParse(line[1], out TowerSkinKey look) && Enum.IsDefined(look)
        ? look
        : throw line.Wrong($"'{line[1]}' is none of the looks {string.Join(", ", TowerSkinUtils.Ordered)}.");

    static ScriptAction Wear(TowerSkinKey look) => async player =>
    {
        DiContainer old = Home ?? throw new ScriptFailure("There is no home.");
        old.Resolve<GamePref>().TowerSkin = look;
        old.Resolve<HomeReloader>().ReloadNow(HomeEntryKind.SkinChange);
        await player.UntilAsync(() => Home is null || Home == old ? "The new home has not been built." : null);
    };

    static async Task RelaunchAsync(ScriptPlayer player)
    {
        ProjectContext? old = ProjectContext.Instance;
        Launch.RelaunchAsync(env: null, LaunchRoute.Title).Forget();
        await player.UntilAsync(() => ProjectContext.Instance == old ? "The game has not been taken down." : null);
    }
}
