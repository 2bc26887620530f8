namespace Lanternloft.GameRules;

/// <summary>Names one theme of a track, such as O007.</summary>
public readonly record struct NonogramTrackTheme(NonogramTrack Track, NonogramThemeIndex Theme)
{
    public NonogramTrackTheme(int hash) : this((NonogramTrack)hash, (NonogramThemeIndex)(hash >> 8)) { }

    public static NonogramTrackTheme Unflat(int flat) => new(flat);
    public int Flat() => Theme.Val() << 8 | (int)Track;

    public override string ToString() => $"{Track.Letter()}{Theme.D3()}";
}
