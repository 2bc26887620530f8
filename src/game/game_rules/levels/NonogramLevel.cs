namespace Lanternloft.GameRules;

/// <summary>Names one puzzle, such as N0012. Levels sort by track, then by index.</summary>
public readonly record struct NonogramLevel(NonogramTrack Track, NonogramLevelIndex Index) : IComparable<NonogramLevel>
{
    public NonogramLevel(int hash) : this((NonogramTrack)(hash >> 16), (NonogramLevelIndex)hash) { }

    public static NonogramLevel Orgel(NonogramLevelIndex index) => new(NonogramTrack.Orgel, index);

    public static NonogramLevel Unflat(int flat) => new(flat);
    public int Flat() => (int)Track << 16 | Index.Val();

    public NonogramLevel Next() => this with { Index = Index.Next() };

    public NonogramTrackTheme GetTrackTheme(out byte levelPerTheme) => new(Track, Translate(out levelPerTheme).Theme);

    public NonogramThemeLevelPair Translate(out byte levelPerTheme)
    {
        levelPerTheme = Track.LevelPerTheme();
        return Index.Translate(levelPerTheme);
    }

    public NonogramStandardLv AsStandard() => new(this);

    public bool AsMain(out NonogramMainLevel main)
    {
        main = Track.IsMain() ? (NonogramMainLevel)this : default;
        return Track.IsMain();
    }

    public int CompareTo(NonogramLevel other) => Flat().CompareTo(other.Flat());
    public override int GetHashCode() => Flat();
    public override string ToString() => $"{Track.Letter()}{Index.D4()}";
}
