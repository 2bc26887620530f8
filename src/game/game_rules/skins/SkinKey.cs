namespace Lanternloft.GameRules;

public enum SkinKind : byte { Nonogram = 1, Tower }

/// <summary>Names a skin of either kind.</summary>
public readonly record struct SkinKey(SkinKind Kind, byte Key)
{
    public SkinKey(NonogramSkinKey key) : this(SkinKind.Nonogram, key.Val()) { }
    public SkinKey(TowerSkinKey key) : this(SkinKind.Tower, key.Val()) { }

    public bool IsNonogram => Kind == SkinKind.Nonogram;
    public bool IsTower => Kind == SkinKind.Tower;

    public static implicit operator SkinKey(NonogramSkinKey key) => new(key);
    public static implicit operator SkinKey(TowerSkinKey key) => new(key);

    public static SkinKey Unflat(ushort flat) => new((SkinKind)flat, (byte)(flat >> 8));
    public ushort Flat() => (ushort)(Key << 8 | (byte)Kind);

    public bool AsNonogram(out NonogramSkinKey key)
    {
        key = IsNonogram ? (NonogramSkinKey)Key : default;
        return IsNonogram;
    }

    public bool AsTower(out TowerSkinKey key)
    {
        key = IsTower ? (TowerSkinKey)Key : default;
        return IsTower;
    }

    public override string ToString() => $"{Kind}:{Key}";
}
