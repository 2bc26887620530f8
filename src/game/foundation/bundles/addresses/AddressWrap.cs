namespace Lanternloft.Foundation;

/// <summary>Lets an address travel where an object is expected.</summary>
public readonly record struct AddressWrap(Address Value)
{
    public static implicit operator Address(AddressWrap wrap) => wrap.Value;

    public override string ToString() => Value.Name();
}
