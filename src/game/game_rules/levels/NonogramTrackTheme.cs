namespace Lanternloft.GameRules;

/// <summary>Names one theme of a track, such as O007.</summary>
public readonly record struct NonogramTrackTheme(NonogramTrack Track, NonogramThemeIndex Theme)
{
    public NonogramTrackTheme(int hash) : this((NonogramTrack)hash, (NonogramThemeIndex)(hash >> 8)) { }

    public static NonogramTrackTheme Unflat(int flat) => new(flat);
    public int Flat() => Theme.Val() << 8 | (int)Track;

    public override string ToString() => $"{Track.Letter()}{Theme.D3()}";
}

/// <summary>A theme of the Normal or the Hard track; it is saved in 16 bits.</summary>
public readonly record struct NonogramMainTrackTheme(NonogramMainTrack Track, NonogramThemeIndex Theme)
{
    const int ThemeBits = 13;

    public static implicit operator NonogramTrackTheme(NonogramMainTrackTheme theme) => new(theme.Track, theme.Theme);

    public static NonogramMainTrackTheme Normal(NonogramThemeIndex theme) => new(NonogramMainTrack.Normal, theme);
    public static NonogramMainTrackTheme Hard(NonogramThemeIndex theme) => new(NonogramMainTrack.Hard, theme);

    public static NonogramMainTrackTheme Unflat(ushort flat) =>
        new((NonogramMainTrack)(flat >> ThemeBits), (NonogramThemeIndex)(flat & ((1 << ThemeBits) - 1)));

    /// <summary>False when the stored track is not a main one.</summary>
    public static bool TryUnflat(ushort value, out NonogramMainTrackTheme theme)
    {
        bool isMain = ((NonogramTrack)(value >> ThemeBits)).IsMain();
        theme = isMain ? Unflat(value) : default;
        return isMain;
    }

    public ushort Flat() => (ushort)(Track.Value() << ThemeBits | Theme.Val());

    public bool IsNormal() => Track.IsNormal();
    public NonogramLevelIndex FirstLevelIndex() => Theme.FirstLevelIndex(Track);
    public NonogramLevel FirstLevel() => new(Track, FirstLevelIndex());

    public override string ToString() => ((NonogramTrackTheme)this).ToString();
}
