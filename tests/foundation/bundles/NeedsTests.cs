namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class NeedsTests : BundleFixture
{
    static readonly List<string> _released = [];

    static NeedsTests() => AssetRef<Note>.Released += note => _released.Add(note.Name);

    public NeedsTests() => _released.Clear();

    [Fact]
    public void The_copy_is_filled_and_only_the_copy_can_be_released()
    {
        var needs = new Three(Address.AlbumPopup, Bow, Address.Hint);

        var loaded = Frames.Finish(Needs.LoadAsync(needs));

        Assert.Equal(("tall", "red", "bright"), (loaded.A!.Text, loaded.B!.Text, loaded.C!.Text));
        var error = Assert.Throws<InvalidOperationException>(() => Needs.Release(needs));
        Assert.Equal("AlbumPopup: not loaded; release the copy LoadAsync returned", error.Message);
        Needs.Release(loaded);
        Assert.Equal(["AlbumPopup", "Bow", "Hint"], _released);
    }

    [Fact]
    public void Needing_nothing_is_done_at_once() =>
        Assert.True(Needs.LoadAsync(new TemplateNeeds(null)).IsCompletedSuccessfully);

    [Fact]
    public void When_one_load_fails_the_others_are_released()
    {
        var loading = Needs.LoadAsync(new Three(Address.AlbumPopup, Address.Spinner, Address.Hint));

        Assert.Contains("Spinner", Assert.Throws<KeyNotFoundException>(() => Frames.Finish(loading)).Message);
        Assert.Equal(["AlbumPopup", "Hint"], _released);
    }

    [Fact]
    public void Of_two_failures_the_one_named_first_is_reported_even_if_it_comes_later()
    {
        var loading = Needs.LoadAsync(new Three(Address.PreloadAssets, default, Address.Hint));

        Assert.Contains("not a Note", Assert.Throws<InvalidDataException>(() => Frames.Finish(loading)).Message);
    }

    [Theory]
    [InlineData(1, 2, "Hint: named the second time, not the first")]
    [InlineData(2, 1, "Fickle: its Visit named 1 the second time, 2 the first")]
    public void A_record_must_name_the_same_assets_each_time(int first, int second, string message)
    {
        var loading = Needs.LoadAsync(new Fickle(new([first, second])));

        Assert.Equal(message, Assert.Throws<InvalidOperationException>(() => Frames.Finish(loading)).Message);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void Each_held_record_is_released_once(bool isActive, bool releaseEarly)
    {
        var panel = new SceneObject("Panel");
        var part = new SceneObject("Part", panel.Node, active: isActive);
        var loaded = Frames.Finish(Needs.LoadAsync(new Three(Address.AlbumPopup, Bow, Address.Hint)));
        Needs.Hold(part, loaded);
        Needs.Hold(part, loaded);

        if (releaseEarly) Needs.ReleaseHeld(panel);
        Assert.Equal(releaseEarly ? 6 : 0, _released.Count);

        panel.DestroyNow();
        Assert.Equal(6, _released.Count);
    }

    struct Three(AssetRef<Note> a, AssetRef<Note> b, AssetRef<Note> c) : INeeds
    {
        public Note? A, B, C;

        public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor
        {
            visitor.Need(ref A, a);
            visitor.Need(ref B, b);
            visitor.Need(ref C, c);
        }
    }

    struct Fickle(Queue<int> counts) : INeeds
    {
        Note? _note;

        public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor
        {
            for (int left = counts.Dequeue(); left > 0; left--) visitor.Need(ref _note, Address.Hint);
        }
    }
}
