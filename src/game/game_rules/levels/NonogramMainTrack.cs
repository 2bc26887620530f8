namespace Lanternloft.GameRules;

/// <summary>A track that is known to be Normal or Hard.</summary>
public readonly record struct NonogramMainTrack
{
    public static readonly NonogramMainTrack Normal = new(NonogramTrack.Normal), Hard = new(NonogramTrack.Hard);
    public static readonly IReadOnlyList<NonogramMainTrack> All = [Normal, Hard];

    readonly NonogramTrack _value;

    /// <summary>Trusts its caller; <c>AsMain</c> is the checked way.</summary>
    public NonogramMainTrack(NonogramTrack track) => _value = track;

    public static implicit operator NonogramTrack(NonogramMainTrack track) => track._value;
    public static explicit operator NonogramMainTrack(NonogramTrack track) => new(track);
    public static explicit operator int(NonogramMainTrack track) => track.Value();
    public static explicit operator NonogramMainTrack(int value) => new((NonogramTrack)value);

    public byte Value() => (byte)_value;
    public bool IsNormal() => _value == NonogramTrack.Normal;
    public bool IsHard() => _value == NonogramTrack.Hard;

    public NonogramMainTrackTheme WithTheme(NonogramThemeIndex theme) => new(this, theme);
    public NonogramMainLevel Level(NonogramLevelIndex index) => new(this, index);

    public override string ToString() => _value.ToString();
}
