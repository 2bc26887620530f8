namespace Lanternloft.Foundation;

/// <summary>The position of a bundle in the catalogue's sorted list.</summary>
public readonly record struct AssetBundleIndex(ushort Value)
{
    public override string ToString() => $"#{Value:D3}";
}
