using System.Runtime.CompilerServices;
using Lanternloft.Content;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.World;

/// <summary>Lays the skin's tint over all of the world but the rooms' insides, while anybody holds it.</summary>
public sealed class TowerDim : IDeferredOwner<CameraViewCover>, ITickable, IDisposable
{
    const float Alpha = 0.67f, FadeSeconds = 0.6f, LayerZ = 0.79f;

    readonly HoldCount _holds = new(nameof(TowerDim));
    readonly Camera _camera;
    readonly GamePref _gamePref;
    readonly LobbyDepth _lobby;
    readonly DeferredInstance<CameraViewCover> _layer;
    FadeActivation _dim;
    Hold? _lobbyBack;

    public TowerDim([Inject(CameraIds.World)] Camera camera, GamePref gamePref, LobbyDepth lobby)
    {
        (_camera, _gamePref, _lobby) = (camera, gamePref, lobby);
        _layer = new(Address.TowerDim, camera.Node, this);
        _holds.Changed += Apply;
    }

    public Hold Dim([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _holds.Take(member, file);

    public void Prewarm() => _layer.Prewarm();

    // The lobby stays behind the tint until that has faded.
    public void Tick()
    {
        if (_layer.IsRaised && _dim.IsShown)
        {
            _lobbyBack ??= _lobby.Back();
            return;
        }

        _lobbyBack?.Dispose();
        _lobbyBack = null;
    }

    public void Dispose()
    {
        _holds.Dispose();
        _lobbyBack?.Dispose();
        _dim.Kill();
        _layer.Destroy();
    }

    public override string ToString() => _holds.ToString();

    void IDeferredOwner<CameraViewCover>.OnRaised(CameraViewCover cover)
    {
        SpriteRenderer tint = cover.SceneObject.Get<SpriteRenderer>()!;
        cover.Node.Position = cover.Node.Position.WithZ(LayerZ);
        tint.Color = TowerSkinCache.GetRoofSet(_gamePref.TowerSkin)?.DimColor ?? tint.Color;
        cover.Follow(_camera);
        _dim = FadeActivation.SetUp(tint, Alpha, FadeSeconds);
    }

    void Apply()
    {
        if (_holds.Any) _layer.Raise();
        if (!_layer.IsRaised) return;

        if (_holds.Any) _dim.Show();
        else _dim.Hide();
    }
}
