using Lanternloft.GameRules;
using Lanternloft.Nonogram;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class SkinStageTests : IDisposable
{
    readonly HomeStage _home = new();
    readonly NonogramSkinStage _stage;
    readonly NonogramSkin _day = Load(NonogramSkinKey.SkyDay), _night = Load(NonogramSkinKey.SkyNight);
    readonly Node _board;

    public SkinStageTests()
    {
        _home.Session.IsWatched = false;
        _stage = _home.Get<NonogramSkinStage>();
        _board = new SceneObject("Board", _home.Root.ActivityRoot, rect: true).Node;
    }

    public void Dispose() => _home.Dispose();

    [Fact]
    public void The_next_play_reuses_the_same_skin_and_replaces_another()
    {
        NonogramSkinStage.Lease first = _stage.Enter(_day, _board);
        var (bg, effect) = (_stage.Bg, _board[0]);
        first.ReturnFillEffect();
        Assert.Equal(0, _board.ChildCount);

        _stage.Enter(_day, _board);
        Assert.Equal((bg, effect), (_stage.Bg, _board[0]));

        _stage.Enter(_night, _board);
        _home.Pass(0.1);
        Assert.False(bg.IsAlive() || effect.IsAlive());
        Assert.Equal(1, _board.ChildCount);
    }

    [Fact]
    public void A_stale_lease_cannot_disturb_the_next_play()
    {
        NonogramSkinStage.Lease stale = _stage.Enter(_day, _board), current = _stage.Enter(_day, _board);
        stale.Show();
        SceneObject bg = _stage.Bg;
        Assert.False(bg.ActiveInHierarchy);

        current.Show();
        stale.Pick(_night, _board);
        stale.ReturnFillEffect();
        stale.Leave();

        Assert.Equal((bg, true, 1), (_stage.Bg, bg.ActiveInHierarchy, _board.ChildCount));
    }

    [Fact]
    public void A_swap_lets_the_old_backdrop_fade_and_the_old_burst_finish()
    {
        NonogramSkinStage.Lease lease = _stage.Enter(_day, _board);
        lease.Show();
        var (bg, effect) = (_stage.Bg, _board[0]);
        _stage.Emit(new(3, 4));

        lease.Pick(_night, _board);
        _home.Pass(0.2);
        Assert.True(bg.IsAlive() && effect.IsAlive() && _stage.Bg != bg);

        _home.Pass(0.7);
        Assert.False(bg.IsAlive() || effect.IsAlive());
    }

    static NonogramSkin Load(NonogramSkinKey key) => B.LoadSync<NonogramSkin>(NonogramSkinAssets.Locate(key))!;
}
