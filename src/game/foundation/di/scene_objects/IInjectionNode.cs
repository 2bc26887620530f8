namespace Lanternloft.Foundation;

/// <summary>A component through which its object, and what lies below it, is injected once.</summary>
public interface IInjectionNode : IInjectable
{
    bool Injected { get; }
}
