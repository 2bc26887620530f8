namespace Lanternloft.Foundation;

public sealed class AddressComparer : IEqualityComparer<Address>
{
    public static readonly AddressComparer Instance = new();

    public bool Equals(Address x, Address y) => x == y;

    public int GetHashCode(Address address) => (int)address;
}
