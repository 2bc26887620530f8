using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Saves before version 8 numbered their 41 missions in one order and kept only the last completed number.</summary>
static class MissionMigrationUtils
{
    public static readonly MissionKey NoMission = new(CatUtils.NoCat, default);

    static readonly (CatType Cat, int[] Indexes)[] _legacyIndexes =
    [
        (CatType.Normal, [0, 1, 2, 6, 9]),
        (CatType.Rock, [3, 4, 10, 13]),
        (CatType.Nerd, [5, 8, 14, 17]),
        (CatType.Unicorn, [15, 20, 26, 29]),
        (CatType.Boss, [7, 12, 18, 21]),
        (CatType.Dino, [23, 28, 34, 36]),
        (CatType.Tropical, [11, 16, 22, 25]),
        (CatType.Detective, [19, 24, 30, 33]),
        (CatType.Space, [27, 32, 37, 39]),
        (CatType.Wizard, [31, 35, 38, 40]),
    ];

    public static MissionKey MigrateLegacyMissionIndexToMissionKey(int missionIndex)
    {
        if (missionIndex < 0) throw new InvalidDataException($"The save names the mission {missionIndex}, which never existed.");

        foreach (var (cat, indexes) in _legacyIndexes)
            if (Array.IndexOf(indexes, missionIndex) is >= 0 and var subIndex) return new(cat, (MissionSubIndex)subIndex);

        L.E($"주어진 missionIndex 값이 예상되는 범위를 벗어납니다: {missionIndex}");
        return NoMission;
    }

    /// <returns>The completed missions of each cat, by cat type.</returns>
    public static byte[] MigrateLegacyCompletedIndexToMissionCompleteCounts(int completedMissionIndex)
    {
        if (completedMissionIndex >= _legacyIndexes.Sum(row => row.Indexes.Length))
            throw new InvalidDataException($"The save has completed the mission {completedMissionIndex}, which never existed.");

        byte[] counts = new byte[CatUtils.All.Count];
        foreach (var (cat, indexes) in _legacyIndexes)
            counts[(byte)cat] = (byte)indexes.Count(index => index <= completedMissionIndex);
        return counts;
    }
}
