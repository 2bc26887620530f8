namespace Lanternloft.Foundation;

/// <summary>The need for one template; without an address, for nothing.</summary>
public struct TemplateNeeds(Address? address) : INeeds
{
    public Template? Template;

    public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor
    {
        if (address is { } present) visitor.Need(ref Template, present);
    }
}
