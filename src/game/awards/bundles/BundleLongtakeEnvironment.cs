using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Awards;

/// <summary>Quiet for what follows a celebration: no music, no input and no other long take, until it is disposed.</summary>
public sealed class BundleLongtakeEnvironment(LongtakeFlag longtakeFlag, InputLock inputLock) : IDisposable
{
    (Hold Longtake, Hold Input)? _holds;

    public BundleLongtakeEnvironment SetUp()
    {
        if (_holds is not null) return this;

        BgmPlayer.SetBlock();
        BgmPlayer.FadeOut();
        _holds = (longtakeFlag.Lock(), inputLock.Lock());
        return this;
    }

    public void Dispose()
    {
        if (_holds is not { } holds) return;

        _holds = null;
        holds.Longtake.Dispose();
        holds.Input.Dispose();
        BgmPlayer.UnsetBlock();
    }
}
