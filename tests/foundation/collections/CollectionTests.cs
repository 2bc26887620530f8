using Lanternloft.Trials;

namespace Lanternloft.Tests.Foundation;

public sealed class CollectionTests
{
    readonly List<string> _evicted = [];

    sealed record Owner(string Name);

    [Fact]
    public void A_full_cache_evicts_what_was_set_longest_ago()
    {
        var cache = new LruCache<char, string>(2, _evicted.Add);
        foreach (string value in (string[])["a1", "b1", "a2", "a2", "c1"]) cache.Set(value[0], value);

        Assert.Equal(["a1", "b1"], _evicted);
    }

    [Fact]
    public void A_value_taken_from_the_cache_is_the_only_one_not_evicted()
    {
        var cache = new LruCache<char, string>(3, _evicted.Add);
        foreach (string value in (string[])["a", "b", "c"]) cache.Set(value[0], value);

        Assert.Equal((true, "a", false), (cache.TryTake('a', out string? taken), taken, cache.Remove('a')));
        Assert.True(cache.Remove('c'));
        cache.Clear();

        Assert.Equal(["c", "b"], _evicted);
        Assert.Throws<ArgumentOutOfRangeException>(() => new LruCache<char, string>(0));
    }

    [Fact]
    public void Small_maps_keep_their_order_and_match_by_value_or_by_identity()
    {
        Owner first = new("twin"), twin = new("twin"), second = new("other");
        ListDict<Owner, int> byValue = new(2);
        ListDictRef<Owner, int> byIdentity = new(2);
        byValue.Add(first, 1);
        byValue.Add(second, 2);
        byIdentity.Add(first, 1);

        Assert.True(byValue.TryRemove(twin, out _));
        Assert.Equal((true, 2, 0), (byValue.TryGetValue(second, out int value, out int index), value, index));
        Assert.Equal((false, 0, -1), (byIdentity.TryGetValue(twin, out value, out index), value, index));
        Assert.True(default(ListDict<int, int>).NotCreated);
    }

    [Fact]
    public void Pooled_lists_come_empty_and_cost_nothing_once_warm()
    {
        int found = 0;
        long allocated = Allocations.Of(() =>
        {
            using var outer = ListPool<int>.Rent(out List<int> first);
            first.Add(1);
            using var inner = ListPool<int>.Rent(out List<int> second);
            found = first.Count + second.Count;
        });

        Assert.Equal((1, 0), (found, allocated));
    }

    [Fact]
    public void A_subscriber_hears_the_present_value_and_then_only_changes()
    {
        var direction = new ReactiveEnum<Dir>(Dir.L);
        List<Dir> heard = [];

        direction.Subscribe(heard.Add);
        direction.Value = Dir.L;
        direction.Value = Dir.T;

        Assert.Equal([Dir.L, Dir.T], heard);
    }

    [Fact]
    public void Lists_are_rings_and_give_up_their_last_elements()
    {
        Owner a = new("a"), b = new("b");
        List<Owner> list = [a, b, a, new("a")];

        Assert.Same(b, list.Ring(0, -3));
        Assert.True(list.RemoveLastRef(a));
        Assert.NotSame(a, list.Pop());
        Assert.Equal([a, b], list);
        Assert.False(new List<int>().TryPop(out _));
    }
}
