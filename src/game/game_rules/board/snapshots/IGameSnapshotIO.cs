namespace Lanternloft.GameRules;

/// <summary>Where boards in progress are kept. Each grade of a level has a board of its own. Nothing here throws.</summary>
public interface IGameSnapshotIO
{
    /// <summary>Levels that have been won since the launch, but not on disk. Their files are receipts, and no play resumes.</summary>
    ISet<NonogramGradedLv> Receipts { get; }

    bool Exists(NonogramGradedLv lv);

    bool TryLoad(NonogramGradedLv lv, out GameSnapshot snapshot);

    /// <summary>Begins to store the board. No later change overtakes it.</summary>
    /// <returns>Its outcome is whether the board is safely stored.</returns>
    DiskWrite<bool> Save(NonogramGradedLv lv, GameSnapshot snapshot);

    void Delete(NonogramGradedLv lv);

    void DeleteAll();
}
