namespace Lanternloft.Foundation;

/// <summary>Adds bindings to the <see cref="SceneObjectContext"/> that lists it. It is injected before it is asked.</summary>
public abstract class ComponentInstaller : Component
{
    public abstract void InstallBindings(InstallScheme scheme);
}
