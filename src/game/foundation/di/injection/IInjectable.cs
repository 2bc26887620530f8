namespace Lanternloft.Foundation;

/// <summary>
/// An object that takes its dependencies after it is made. A partial class with <see cref="InjectAttribute"/> fields or a
/// <c>DI_Constructor</c> method gets this interface and its routine from the source generator.
/// </summary>
public interface IInjectable
{
    /// <summary>Without a routine of the class's own, its marks are read by reflection.</summary>
    void Inject(DependencyProvider dp) => Injector.Inject(this, dp);
}

public static class DIExtensions
{
    public static void Inject(this IInjectable target, DiContainer di, ArgumentArray arguments = default) =>
        target.Inject(new DependencyProvider(di, arguments));
}
