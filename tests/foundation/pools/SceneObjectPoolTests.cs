/*
 * Checks the pool that lends out copies of the "Clue" template and parks returned ones below a
 * node, mostly the persistent GlobalStage. The constructor installs the bench's baked templates as
 * the game's assets, which the pool needs before its first rental. Each test then rents and
 * returns copies, while _made counts how many were really created. The later tests destroy
 * parents, parks and scenes, or return a copy from within its own callback, to see that no copy is
 * lost, lent twice or kept dead.
 */
using Lanternloft.Trials;

namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class SceneObjectPoolTests : IDisposable
{
    readonly Workbench _bench = new Workbench().Template("Clue", """<rect><rect name="Number" inset="4"/></rect>""");
    readonly Node _board = new SceneObject("Board", rect: true).Node;

    int _made;

    /// <summary>
    /// Field initialisers run before the constructor body, so the template is already registered
    /// when the bake is put to use.
    /// </summary>
    public SceneObjectPoolTests() => _bench.Bake.UseAsGameAssets();

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void The_copy_returned_last_is_rented_first_and_not_set_up_again()
    {
        SceneObjectPool pool = PoolAt(GlobalStage.Get());
        SceneObject a = pool.RentDeactivated(_board), b = _bench.Finish(pool.RentDeactivatedAsync(_board));
        b.SetActive(true);

        pool.Return(a);
        pool.Return(b);
        // Returned copies line up below the park in the order of their return, so the next rental
        // takes the last child, b.
        Assert.Equal([a.Node, b.Node], GlobalStage.Get());
        Assert.Throws<InvalidOperationException>(() => pool.Return(a));

        Assert.Same(b, pool.RentDeactivated(_board));
        // The copy was active when it was returned and comes back inactive. The count stays at 2
        // because setup ran only when the copies were made.
        Assert.Equal(("Clue", false, _board, 2), (b.Name, b.ActiveSelf, b.Node.Parent, _made));
    }

    [Fact]
    public void Five_hundred_copies_come_and_go_without_growth()
    {
        SceneObjectPool pool = PoolAt(GlobalStage.Get());
        var rented = new SceneObject[500];

        long bytes = Allocations.Of(() =>
        {
            for (int i = 0; i < rented.Length; i++) (rented[i] = pool.RentDeactivated(_board)).SetActive(true);
            _bench.Step();
            foreach (SceneObject copy in rented) pool.Return(copy);
        });

        // Making objects allocates, so zero bytes can only come from a pass that reuses parked
        // copies. The count of 500 shows that no pass made more than the first.
        Assert.Equal((0, 500, 500), (bytes, _made, GlobalStage.Get().ChildCount));
    }

    [Fact]
    public void A_pool_whose_park_is_gone_neither_keeps_nor_hands_out_dead_copies()
    {
        var park = new SceneObject("Park");
        SceneObjectPool pool = PoolAt(park.Node);
        // Renting twice with no return in between forces two separate copies: one to die with the
        // park, one to come back after it.
        SceneObject idle = pool.RentDeactivated(_board), rented = pool.RentDeactivated(_board);
        pool.Return(idle);

        park.DestroyNow();
        pool.Return(rented);
        _bench.Step();

        // The late copy is destroyed because it has no park left, and the idle one must not be
        // offered although it had been returned.
        Assert.Equal((true, false), (rented.IsDestroyed, pool.TryRentPooled(_board, out _)));
    }

    [Fact]
    public void Renting_for_a_parent_that_went_away_is_cancelled_and_loses_no_copy()
    {
        SceneObjectPool pool = PoolAt(GlobalStage.Get());
        Task<SceneObject> waiting = pool.RentDeactivatedAsync(_board);
        _board.SceneObject.DestroyNow();
        Assert.ThrowsAny<OperationCanceledException>(() => _bench.Finish(waiting));

        pool.Return(pool.RentDeactivated(parent: null));
        Assert.Throws<OperationCanceledException>(() => pool.RentDeactivated(_board));
        // TryRentPooled only hands out parked copies, so success means that the refused rental
        // before it left the copy in the pool.
        Assert.True(pool.TryRentPooled(parent: null, out _));
    }

    [Fact]
    public void Renting_for_a_parent_that_is_just_being_destroyed_is_cancelled_too()
    {
        SceneObjectPool pool = PoolAt(GlobalStage.Get());
        pool.Return(pool.RentDeactivated(_board));
        Exception? refusal = null;
        // The callback runs while the board is being switched off for its destruction. Recording
        // the exception keeps it from escaping through DestroyNow, and a refusal left null would
        // show that the callback never ran.
        DisableOneshot.Add(_board.SceneObject, () => refusal = Record.Exception(() => pool.RentDeactivated(_board)));

        _board.SceneObject.DestroyNow();

        Assert.IsType<OperationCanceledException>(refusal);
        Assert.True(pool.TryRentPooled(parent: null, out _));
    }

    [Fact]
    public void A_copy_that_returns_itself_when_it_is_hidden_is_not_rented_out_twice()
    {
        SceneObjectPool pool = PoolAt(GlobalStage.Get());
        SceneObject copy = pool.RentDeactivated(_board);
        // Returning switches the copy off, which runs this callback and returns it a second time
        // from inside the first return.
        DisableOneshot.Add(copy, () => pool.Return(copy));
        copy.SetActive(true);

        Assert.Throws<InvalidOperationException>(() => pool.Return(copy));

        // If both returns had parked the copy, these two rentals would receive the same object.
        Assert.NotSame(pool.RentDeactivated(_board), pool.RentDeactivated(_board));
    }

    [Fact]
    public void A_copy_rented_without_a_parent_goes_with_the_scene_whether_new_or_reused()
    {
        SceneObjectPool pool = PoolAt(GlobalStage.Get());
        pool.Return(pool.RentDeactivated(_board));
        SceneObject reused = pool.RentDeactivated(parent: null), made = pool.RentDeactivated(parent: null);

        // The reused copy was parked on the persistent stage; it is destroyed here only if renting
        // moved it back into the scene.
        FrameLoop.TearDownScenes(keepPersistent: true);

        Assert.Equal((true, true), (reused.IsDestroyed, made.IsDestroyed));
    }

    [Fact]
    public void The_stage_is_a_hidden_screen_that_outlives_a_relaunch()
    {
        RectNode stage = GlobalStage.Get();

        FrameLoop.TearDownScenes(keepPersistent: true);

        Assert.Equal((stage, false, new(1080, 1920)), (GlobalStage.Get(), stage.IsGOActiveSelf(), stage.SizeDelta));
    }

    /// <summary>
    /// Builds a pool over an empty scheme. The setup callback runs once for each new copy, which
    /// lets the tests tell creation from reuse.
    /// </summary>
    SceneObjectPool PoolAt(Node park) =>
        new(new InstallScheme().Build(null, out _), AddressUtils.Of("Clue"), park, setUpInstance: (_, _) => _made++);
}
