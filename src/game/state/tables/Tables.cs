namespace Lanternloft.State;

/// <summary>
/// The game's design data, authored in assets/tables. It is read on first use and never changes, so any thread may ask,
/// with or without a running engine.
/// </summary>
public static class Tables
{
    static TableContainer? _instance;

    /// <summary>A failure to read is not remembered: the next call tries again.</summary>
    public static TableContainer Instance =>
        LazyInitializer.EnsureInitialized(ref _instance, static () => TableContainer.Load(Folders.Assets));

    public static CatUnlockTable CatUnlock => Instance.CatUnlock;
    public static CatColorSchemeTable CatColorScheme => Instance.CatColorScheme;
    public static CatDiaryTable CatDiary => Instance.CatDiary;
    public static MissionTable Mission => Instance.Mission;
    public static InteriorTable Interior => Instance.Interior;
    public static ChoreTable Chore => Instance.Chore;
    public static GiftTable Gift => Instance.Gift;
    public static NonogramSkinTable NonogramSkin => Instance.NonogramSkin;
    public static TowerSkinTable TowerSkin => Instance.TowerSkin;
    public static AchievementTable Achievement => Instance.Achievement;
    public static PremiumCatEventTable PremiumCatEvent => Instance.PremiumCatEvent;

    /// <summary>Makes the next call read the file again, as in a new process.</summary>
    internal static void Unload() => _instance = null;
}
