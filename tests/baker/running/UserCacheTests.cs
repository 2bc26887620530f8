using System.Collections.Concurrent;
using System.Text;
using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class UserCacheTests : IDisposable
{
    readonly TempFolder _folder = new();
    readonly ConcurrentQueue<string> _made = [];

    public void Dispose() => _folder.Dispose();

    [Fact]
    public async Task Of_nine_bakers_at_once_only_one_does_the_work()
    {
        await Task.WhenAll(Enumerable.Range(0, 9).Select(_ =>
            Task.Factory.StartNew(() => GetAll(_folder.Path, "a", "b", "c"), TaskCreationOptions.LongRunning)));

        Assert.Equal(["a", "b", "c"], _made);
    }

    [Fact]
    public void What_is_damaged_or_was_long_unused_is_made_again()
    {
        GetAll(_folder.Path, "damaged", "forgotten", "kept");
        File.WriteAllText(_folder["damaged"], "something else altogether");
        File.SetLastWriteTimeUtc(_folder["forgotten"], new DateTime(2001, 1, 1));
        File.SetLastWriteTimeUtc(_folder["kept"], new DateTime(2001, 1, 1));
        _made.Clear();

        GetAll(_folder.Path, "damaged", "kept");
        GetAll(_folder.Path, "forgotten", "kept");

        Assert.Equal(["damaged", "forgotten"], _made);
    }

    [Fact]
    public void A_cache_that_cannot_be_written_only_costs_time()
    {
        string blocked = Path.Combine(_folder.Write("file", ""), "cache");

        GetAll(blocked, "a");
        GetAll(blocked, "a");

        Assert.Equal(["a", "a"], _made);
    }

    [Fact]
    public void A_key_tells_where_one_ingredient_ends() =>
        Assert.NotEqual(UserCache.KeyOf([1, 2], [3]), UserCache.KeyOf([1], [2, 3]));

    void GetAll(string folder, params string[] keys)
    {
        var results = new UserCache(folder).GetAll(keys, missing => missing.Select(key =>
        {
            _made.Enqueue(key);
            return (key, Encoding.UTF8.GetBytes(key));
        }));
        Assert.Equal(keys, keys.Select(key => Encoding.UTF8.GetString(results[key])));
    }
}
