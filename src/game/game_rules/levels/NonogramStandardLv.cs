namespace Lanternloft.GameRules;

/// <summary>A level played without an ascension grade.</summary>
public readonly record struct NonogramStandardLv
{
    const NonogramLevelIndex LastTutorial = NonogramLevelIndex.Second;

    readonly NonogramLevel _level;

    public NonogramStandardLv(NonogramLevel level) => _level = level;
    public NonogramStandardLv(NonogramTrack track, NonogramLevelIndex index) => _level = new(track, index);

    public NonogramTrack Track => _level.Track;
    public NonogramLevelIndex Index => _level.Index;

    public static implicit operator NonogramLevel(NonogramStandardLv lv) => lv._level;
    public static implicit operator NonogramGradedLv(NonogramStandardLv lv) => new(lv._level, AscensionGrade.None);

    public static NonogramStandardLv Orgel(NonogramLevelIndex index) => new(NonogramLevel.Orgel(index));

    public bool IsTutorial() => Track.IsNormal() && Index <= LastTutorial;
    public bool IsLastTutorial() => Track.IsNormal() && Index == LastTutorial;

    public override string ToString() => _level.ToString();
}
