using Lanternloft.UI;

namespace Lanternloft.App;

/// <summary>Owns the sound of one launch, so that a relaunch begins in silence.</summary>
public sealed class AppManager : IDisposable
{
    readonly AudioHost _audio = AudioHost.Install();

    public void Dispose()
    {
        if (_audio.IsAlive()) _audio.SceneObject.DestroyNow();
    }
}
