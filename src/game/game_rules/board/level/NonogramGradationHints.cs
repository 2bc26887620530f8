namespace Lanternloft.GameRules;

/// <summary>Extra crosses on full boards. Once the player is quick, there are fewer with every level.</summary>
public static class NonogramGradationHints
{
    const int MostHints = 30;
    const int FewerPerLevel = 2;
    const double MostOfEmptyCells = 0.4;

    /// <param name="easySwitchOffLevel">The level at which the easy switch went off; none before that.</param>
    public static List<CellIndex>? Create(LevelData levelData, NonogramStandardLv level, NonogramLevelIndex? easySwitchOffLevel)
    {
        if (levelData.Size == LevelData.EasySize) return null;

        int count = ExtraHintCount(level, easySwitchOffLevel);
        return count == 0 ? null : Sample(levelData, count);
    }

    public static int ExtraHintCount(NonogramStandardLv level, NonogramLevelIndex? easySwitchOffLevel)
    {
        if (level.Track != NonogramTrack.Normal) return 0;
        if (easySwitchOffLevel is not { } off || off >= level.Index) return MostHints;

        int levelsBetween = level.Index - off - 1;
        return Math.Max(0, MostHints - FewerPerLevel * levelsBetween);
    }

    /// <summary>Up to <paramref name="count"/> empty cells, the same ones whenever the level is opened.</summary>
    public static List<CellIndex> Sample(LevelData levelData, int count)
    {
        List<CellIndex> candidates =
            [.. CellIndexUtils.RangeSquare(levelData.Size).Where(cell => levelData[cell].IsX()).Except(levelData.Hints)];
        count = Math.Min(count, (int)(candidates.Count * MostOfEmptyCells));

        var rng = new Rng(seed: 0);
        for (int i = 0; i < count; i++)
        {
            int drawn = rng.Int(i, candidates.Count);
            (candidates[i], candidates[drawn]) = (candidates[drawn], candidates[i]);
        }
        return candidates[..count];
    }
}
