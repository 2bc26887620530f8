using System.Runtime.CompilerServices;
using Lanternloft.UI;
using Lanternloft.Views;

namespace Lanternloft.World;

public sealed record LobbySlot(Node Transform);

/// <summary>Pushes the lobby behind the rooms, and behind the <see cref="TowerDim"/>, while anybody holds it.</summary>
public sealed class LobbyDepth : IDisposable
{
    const float FrontZ = 0.46f, BackZ = 0.9f, LandZ = 0.93f;

    readonly HoldCount _back = new(nameof(LobbyDepth));
    readonly Node _lobby;

    public LobbyDepth(LobbySlot slot)
    {
        _lobby = slot.Transform;
        _back.Changed += Apply;
    }

    public Hold Back([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _back.Take(member, file);

    public void Dispose() => _back.Dispose();

    void Apply()
    {
        if (!_lobby.IsAlive()) return;

        _lobby.SetLPosZ(_back.Any ? BackZ : FrontZ);
        Node land = _lobby[0].Slots<TowerSkin_Base_Lobby_TemplateSlots>().Env;
        land.Position = land.Position.WithZ(LandZ);
    }
}
