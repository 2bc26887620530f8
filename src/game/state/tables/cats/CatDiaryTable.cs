using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>How close the player must be to a cat to read each of the four tags in its diary.</summary>
public readonly record struct CatDiaryInfo(
    CatType CatType, Relationship TagUnlock0, Relationship TagUnlock1, Relationship TagUnlock2, Relationship TagUnlock3)
{
    public Relationship GetTagUnlock(uint index) => index switch
    {
        0 => TagUnlock0,
        1 => TagUnlock1,
        2 => TagUnlock2,
        3 => TagUnlock3,
        _ => throw new ArgumentOutOfRangeException(nameof(index), index, "A diary has four tags."),
    };
}

public sealed class CatDiaryTable(IEnumerable<CatDiaryInfo> rows) : RowTable<CatDiaryInfo>(rows)
{
    public static CatDiaryTable Instance => Tables.CatDiary;

    public CatDiaryInfo this[CatType cat] => Data[cat.Idx()];
}
