using Lanternloft.Baker;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class BundlePackTests : IDisposable
{
    static readonly string _cup = AddressUtils.Of("Cup").EntryName();

    readonly Frames _frames = new();
    readonly TestBake _bake = new TestBake(new Note.Step()).Write("a/Tea.note", "green").Write("b/Cup.note", "blue Tea");

    public BundlePackTests() => _bake.Bake();

    BundlePack Pack => BundlePack.Open(_bake.BundleOf("Cup"));

    public void Dispose()
    {
        _frames.Dispose();
        _bake.Dispose();
    }

    [Fact]
    public void A_reference_into_another_bundle_gives_the_same_object_as_a_load()
    {
        var cup = _bake.Load<Note>("Cup");

        Assert.Equal("Cup", cup.Name);
        Assert.Same(_bake.Load<Note>("Tea"), cup.Others[0]);
    }

    [Fact]
    public void A_destroyed_asset_is_loaded_anew()
    {
        _bake.Load<Note>("Tea").DestroyNow();

        Assert.True(_bake.Load<Note>("Tea").IsAlive());
    }

    [Fact]
    public void A_load_ends_on_the_main_thread_and_can_be_awaited_again()
    {
        var load = Pack.LoadAsync<Note>(_cup);
        int thread = 0;
        load.Completed += _ => thread = Environment.CurrentManagedThreadId;
        Assert.False(load.IsDone);

        Assert.True(_frames.Finish(AwaitTwiceAsync()));
        Assert.Equal(Environment.CurrentManagedThreadId, thread);

        async Task<bool> AwaitTwiceAsync() => await load == await load;
    }

    [Fact]
    public void A_slow_asset_is_read_on_a_worker_also_where_it_is_only_referred_to()
    {
        using var bake = new TestBake(new Slow.Step(), new PreloadStep()).Write("preload.txt", "Slow 1");
        bake.Bake();

        var load = BundlePack.Open(bake.BundleOf("PreloadAssets")).LoadAsync<PreloadAssets>(Address.PreloadAssets.EntryName());
        _frames.StepUntil(() => load.IsDone);

        Assert.NotEqual(Environment.CurrentManagedThreadId, ((Slow)load.Result[1]).ReadingThread);
    }

    [Fact]
    public void Reading_the_result_early_runs_the_handlers_once()
    {
        var load = Pack.LoadAsync<Note>(_cup);
        int calls = 0;
        load.Completed += _ => calls++;

        Assert.Equal(("blue", 1), (load.Result.Text, calls));
        _frames.Step(5);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_wrong_type_is_the_error_of_the_load()
    {
        var load = Pack.LoadAsync<RawAsset>(_cup);
        _frames.StepUntil(() => load.IsDone);

        var error = Assert.Throws<InvalidDataException>(() => load.Result);
        Assert.Equal("The asset 'Cup' is a Note, not a RawAsset.", error.Message);
    }

    [Fact]
    public void An_asset_loads_without_a_reference_that_is_lost()
    {
        using var log = new LogCapture();
        File.Delete(_bake.BundleOf("Tea"));

        Assert.Null(_bake.Load<Note>("Cup").Others[0]);
        log.AssertOnly(_bake.BundleOf("Tea"));
    }

    [Fact]
    public void Whatever_byte_is_damaged_the_asset_is_right_or_the_error_names_the_file()
    {
        string path = _bake.BundleOf("Tea");
        foreach (byte[] damaged in Damage.EveryWay(File.ReadAllBytes(path)))
        {
            BundlePack.CloseAll(_bake.Baked);
            File.WriteAllBytes(path, damaged);
            long before = GC.GetAllocatedBytesForCurrentThread();

            var error = Record.Exception(() => Assert.Equal("green", _bake.Load<Note>("Tea").Text));

            Assert.True(error is null or InvalidDataException or KeyNotFoundException, $"{error}");
            if (error is not null) Assert.Contains(path, error.Message);
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1_000_000);
        }
    }

    [Fact]
    public void A_count_that_the_bytes_cannot_fill_is_refused()
    {
        using var writer = new AssetWriter();
        writer.WriteCount(int.MaxValue);
        using var reader = new AssetReader("Huge", writer.ToArray());

        Assert.Throws<InvalidDataException>(reader.ReadArray<Vector4>);
    }

    sealed class Slow : Asset, IStoredAsset<Slow>
    {
        public static bool ReadsOnWorker => true;

        public int ReadingThread { get; } = Environment.CurrentManagedThreadId;

        public static Slow Read(AssetReader reader) => new();

        public void Write(AssetWriter writer) { }

        public sealed class Step : IBakeStep
        {
            public IEnumerable<BakeJob> Plan(SourceTree sources) =>
                [new("slow", context => context.Add(new Slow { Name = "Slow" }))];
        }
    }
}
