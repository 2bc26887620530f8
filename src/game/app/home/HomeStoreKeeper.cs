using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.App;

/// <summary>Hands what the home remembers on to the next home, as long as the same save is played.</summary>
sealed class HomeStoreKeeper
{
    UserData? _player;
    HomeStore _store = new();

    /// <summary>Another save starts afresh: it may be another player's, or an older copy.</summary>
    public HomeStore For(UserData player)
    {
        if (player != _player) (_player, _store) = (player, new());
        return _store;
    }
}
