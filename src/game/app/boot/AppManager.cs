using Lanternloft.UI;

namespace Lanternloft.App;

/// <summary>Owns the sound of one launch, so that a relaunch begins in silence, and revives an output that has stalled.</summary>
public sealed class AppManager : ITickable, IDisposable
{
    readonly AudioHost _audio = AudioHost.Install();
    readonly AudioOutputWatch _watch = new();

    public void Tick() => _watch.Update();

    public void Dispose()
    {
        if (_audio.IsAlive()) _audio.SceneObject.DestroyNow();
    }
}
