namespace Lanternloft.Foundation;

/// <summary>Ties a view class to the template that it describes.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AddressLinkAttribute(Address address) : Attribute
{
    public Address Address => address;
}
