namespace Lanternloft.Tests.Foundation;

public class HoldCountTests
{
    readonly HoldCount _root = new("Root");
    readonly List<bool> _changes = [];

    public HoldCountTests() => _root.Changed += () => _changes.Add(_root.Any);

    [Fact]
    public void Only_the_first_hold_and_the_last_release_are_announced()
    {
        Hold first = _root.Take(), second = _root.Take();
        first.Dispose();
        first.Dispose();
        Assert.Equal([true], _changes);

        second.Dispose();
        Assert.Equal([true, false], _changes);
    }

    [Fact]
    public void Disposing_a_child_frees_the_root_of_forgotten_holds()
    {
        HoldCount child = new(_root), sibling = new(_root);
        child.Take();
        child.Take();
        Assert.True(sibling.Any);

        child.Dispose();
        child.Take();
        Assert.Equal([true, false], _changes);
    }

    [Fact]
    public void A_child_that_is_disposed_while_it_takes_its_hold_leaves_the_root_free()
    {
        var child = new HoldCount(_root);
        _root.Changed += child.Dispose;

        child.Take();
        Assert.False(_root.Any);
    }

    [Fact]
    public void A_failing_listener_does_not_silence_the_next()
    {
        using var log = new LogCapture();
        bool heard = false;
        _root.Changed += () => throw new InvalidOperationException("Broken listener");
        new HoldCount(_root).Changed += () => heard = true;

        _root.Take();
        Assert.True(heard);
        log.AssertOnly("Broken listener");
    }
}
