using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests.App;

[Collection(typeof(SharedState))]
public sealed class ScopeTests : IDisposable
{
    readonly HomeStage _stage = new();

    [Fact]
    public void A_new_home_serves_the_new_player_and_frees_what_the_old_one_held()
    {
        _stage.Get<InputLock>().Lock();
        CancellationToken oldHome = _stage.Get<ScopeCancellation>().Token;
        var other = UserData.Newb(Chrono.Now());

        _stage.Scopes.OpenHome(other);

        Assert.True(oldHome.IsCancellationRequested);
        Assert.False(_stage.Get<BackKeyLock>().IsLocked);
        Assert.Same(other.Wallet, _stage.Get<Wallet>());
        Assert.NotNull(_stage.Get<QuestManager>());
    }

    public void Dispose() => _stage.Dispose();
}
