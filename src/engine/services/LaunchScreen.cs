namespace Lanternloft.Engine;

public sealed class LaunchScreen(IHostLayer? picture = null) : ILaunchScreen
{
    public IHostLayer? Picture { get; private set; } = picture;

    public void Release()
    {
        if (Picture is not null) EngineHost.Hide(Picture);
        Picture = null;
    }
}
