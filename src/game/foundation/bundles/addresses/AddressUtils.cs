namespace Lanternloft.Foundation;

public static class AddressUtils
{
    /// <summary>The address of an asset that has no constant.</summary>
    public static Address Of(ReadOnlySpan<char> name) => (Address)NameHash.Of(name);

    /// <summary>The constant's name, or the decimal value where there is none.</summary>
    public static string Name(this Address address) => address.ToString();

    /// <summary>What the asset is called inside its bundle.</summary>
    internal static string EntryName(this Address address) => Hex.To8((uint)address);
}
