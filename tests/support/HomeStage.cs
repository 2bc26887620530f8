using Lanternloft.App;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests;

/// <summary>A <see cref="UIStage"/> with all services of the application and of a player's home.</summary>
class HomeStage : UIStage
{
    /// <param name="player">A new one unless given.</param>
    public HomeStage(UserData? player = null, int width = 540, int height = 960) : base((width, height))
    {
        Session.IsWatched = false;
        Scopes = GameScopes.Transient();
        Root = Scopes.App.Resolve<UICanvas>();
        Player = player ?? UserData.Newb(Chrono.Now());
        Scopes.OpenHome(Player);
    }

    public GameScopes Scopes { get; }

    public UserData Player { get; }

    /// <summary>A service of the home or of the application.</summary>
    public T Get<T>() => Scopes.Home.Resolve<T>();

    public override void Dispose()
    {
        Scopes.Dispose();
        base.Dispose();
    }
}
