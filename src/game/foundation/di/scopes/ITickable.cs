namespace Lanternloft.Foundation;

/// <summary>A service that its scope calls once in every frame.</summary>
public interface ITickable
{
    void Tick();
}
