namespace Lanternloft.GameRules;

/// <summary>Where boards in progress are kept. Each grade of a level has a board of its own. Nothing here throws.</summary>
public interface IGameSnapshotIO
{
    bool Exists(NonogramGradedLv lv);

    bool TryLoad(NonogramGradedLv lv, out GameSnapshot snapshot);

    /// <returns>Whether the board is now safely stored.</returns>
    bool Save(NonogramGradedLv lv, GameSnapshot snapshot);

    void Delete(NonogramGradedLv lv);

    void DeleteAll();
}
