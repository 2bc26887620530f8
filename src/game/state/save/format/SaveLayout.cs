namespace Lanternloft.State;

/// <summary>The slot of every field in the root table of every version of the save.</summary>
static class SaveLayout
{
    /// <summary>The current table's slots, among them the reserved 27 and 28, which stay empty.</summary>
    public const int SlotCount = 30;

    // A column holds until the next begins: version 7 is laid out like 6, and 19 like 18.
    const string Table = """
        since                     1  2  3  4  5  6  8  9 10 11 12 13 14 15 16 17 18 20 21 22 23 24
        PlayId                    0  0  0  0  0  0  0  0  0  0  0  0  0  0  -  -  -  -  -  -  -  -
        Timestamp                 1  1  1  1  1  1  1  1  1  1  1  1  1  1  0  0  0  0  0  0  0  0
        Wallet                    3  4  4  4  4  4  4  4  4  4  3  3  3  3  1  1  1  1  1  1  1  1
        PencilState               4  5  5  5  5  5  5  5  5  5  4  4  4  4  2  2  2  2  2  2  2  2
        CatModel                  5  6  6  6  6  6  6  6  6  6  5  5  5  5  3  3  3  3  3  3  3  3
        MissionResult             -  -  -  -  -  -  8  8  8  7  6  6  6  6  4  4  4  4  4  4  4  4
        MainMissionProgress       6  7  7  7  7  7  7  7  7  8  7  7  7  7  5  5  5  5  5  5  5  5
        SideMissionProgress       -  -  -  -  -  -  -  -  -  -  8  8  8  8  6  6  6  6  6  6  6  6
        ChoreStartTime            7  8  8  8  8  8  9  9  9 10  9  9  9  9  7  7  7  7  7  7  7  7
        NonogramProgress          8  9  9  9  9  9 10 10 10 11 10 10 10 10  8  8  8  8  8  8  8  8
        NonogramNormalModeResult  9 10 10 10 10 10 11 11 11 12 11 11 11 11  9  9  9  9  9  9  9  9
        NonogramHardModeResult    -  -  -  -  - 11 12 12 12 13 12 12 12 12 10 10 10 10 10 10 10 10
        NonogramThemeReward      11 13 13 13 14 16 17 17 17 19 18 21 13 13 11 11 11 11 11 11 11 11
        TowerSkinInven            -  -  -  -  -  -  -  - 13 14 13 13 14 14 12 12 12 12 12 12 12 12
        NonogramSkinInven         -  -  -  -  - 12 13 13 14 15 14 14 15 15 13 13 13 13 13 13 13 13
        AchievementModel          - 11 11 11 11 13 14 14 15 16 15 15 16 16 14 14 14 14 14 14 14 14
        TotemState                -  -  -  - 12 14 15 15 16 17 16 16 17 17 15 15 15 15 15 15 15 15
        GiftSlotCount             -  -  -  -  -  -  -  -  -  -  - 17 18 18 16 16 16 16 16 16 16 16
        GiftUncoverModel          -  -  -  -  -  -  -  -  -  -  - 18 19 19 17 17 17 17 17 17 17 17
        TreasureProgressModel     -  -  -  -  -  -  -  -  -  -  - 19 20 20 18 18 18 18 18 18 18 18
        PremiumCatEvent           -  -  -  -  -  -  -  -  - 18 17 20 21 21 19 19 19 19 19 19 19 19
        PremiumCatGathering       -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  - 20 20 20 20 20
        OrgelEvent                -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  - 20 21 21 21 21 21
        OrgelStates               -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  - 21 22 22 22 22 22
        Statistics                - 17 17 17 18 20 21 21 20 21 19 22 22 22 20 20 22 23 23 23 23 23
        FlagList                 15 18 18 18 19 21 22 22 21 22 20 23 23 23 21 21 23 24 24 24 24 24
        Referee                   -  -  -  -  -  -  -  -  -  - 21 24 24 24 22 22 24 25 25 25 25 25
        PiggyBank                 -  -  -  -  -  -  -  -  -  -  -  -  - 25 23 23 25 26 26 26 26 26
        Ascension                 -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  -  - 29 29
        """;

    static readonly int?[] _since = Row("since");
    static readonly int?[][] _slots = [.. Enum.GetNames<SaveField>().Select(Row)];

    /// <returns>Null when the version has no such field.</returns>
    public static int? SlotOf(SaveField field, int version)
    {
        int column = _since.Length - 1;
        while (_since[column] > version) column--;
        return _slots[(int)field][column];
    }

    static int?[] Row(string name)
    {
        string[] cells = Table.Split('\n')
            .Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            .Single(line => line[0] == name);
        return [.. cells.Skip(1).Select(cell => cell == "-" ? (int?)null : int.Parse(cell))];
    }
}
