using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;

namespace Lanternloft.Devtools;

public sealed class PuzzleShelf : ISandboxShelf
{
    const int LastEasyLevel = 3;

    public IEnumerable<SandboxFlow> Flows =>
    [
        new("Puzzle 5", di => PlayAsync(di, NonogramMainTrack.Normal, LastEasyLevel)),
        new("Puzzle 10", di => PlayAsync(di, NonogramMainTrack.Normal, 27)),
        new("Puzzle 15", di => PlayAsync(di, NonogramMainTrack.Hard, 42)),
    ];

    /// <summary>Makes a level the next of its track, unless the player is past it, as if all before it had been won.</summary>
    public static NonogramGradedLv Reach(UserData player, NonogramMainTrack track, int index)
    {
        var lv = new NonogramGradedLv(track, AscensionGrade.None, (NonogramLevelIndex)index);
        for (NonogramLevelIndex won = player.NonogramProgress[track]; won < lv.Index; won = won.Next())
        {
            player.NonogramResult[track].SetCompleted(won, StarModel.MostStars);
            player.NonogramProgress[track] = won.Next();
        }
        return lv;
    }

    static Task PlayAsync(DiContainer di, NonogramMainTrack track, int index)
    {
        var player = di.Resolve<UserData>();
        NonogramProgressModel progress = player.NonogramProgress;
        if (progress.IsEasySwitchOn) progress.TurnOffEasySwitch((NonogramLevelIndex)LastEasyLevel);
        return di.Resolve<NonogramInception>().StartAsync_Default(Reach(player, track, index));
    }
}
