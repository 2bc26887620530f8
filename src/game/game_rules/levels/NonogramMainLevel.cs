namespace Lanternloft.GameRules;

/// <summary>A level of the Normal or the Hard track. It packs the other way round than <see cref="NonogramLevel"/>.</summary>
public readonly record struct NonogramMainLevel(NonogramMainTrack Track, NonogramLevelIndex Index)
{
    public NonogramMainLevel(int hash) : this((NonogramMainTrack)hash, (NonogramLevelIndex)(hash >> 16)) { }

    public static implicit operator NonogramLevel(NonogramMainLevel level) => new(level.Track, level.Index);
    public static explicit operator NonogramMainLevel(NonogramLevel level) => new(new(level.Track), level.Index);

    public static NonogramMainLevel Unflat(int flat) => new(flat);
    public int Flat() => Index.Val() << 16 | Track.Value();

    public NonogramMainLevel Next() => this with { Index = Index.Next() };
    public NonogramStandardLv AsStandard() => new(Track, Index);

    public NonogramThemeIndex GetThemeIndex() => Index.GetThemeIndex(Track);
    public NonogramMainTrackTheme GetTrackTheme() => new(Track, GetThemeIndex());

    public NonogramMainTrackTheme GetTrackTheme(out byte levelPerTheme)
    {
        levelPerTheme = Track.LevelPerTheme();
        return GetTrackTheme();
    }

    public override string ToString() => ((NonogramLevel)this).ToString();
}
