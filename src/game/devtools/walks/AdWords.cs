using Lanternloft.Ads;

namespace Lanternloft.Devtools;

/// <summary>The word with which a walk makes the ad networks misbehave.</summary>
static class AdWords
{
    public static ScriptWord Switch => new("ads FAULT on|off", line =>
    {
        if (!Enum.TryParse(line[1], out HouseAdFault fault) || !Enum.IsDefined(fault))
            throw line.Wrong($"'{line[1]}' is none of {string.Join(", ", Enum.GetNames<HouseAdFault>())}.");

        return async player =>
        {
            await player.UntilAsync(() => ProjectContext.Instance?.Container is null ? "The game has not started." : null);
            ProjectContext.Instance!.Container!.Resolve<HouseAdSwitches>()[fault] = line[2] == "on";
        };
    });
}
