using Lanternloft.Downloads;

namespace Lanternloft.Tests.Downloads;

[Collection(typeof(SharedState))]
public sealed class DownloadTests : IDisposable
{
    readonly Origin _origin = new();

    ContentStore Store => _origin.Store;

    public void Dispose() => _origin.Dispose();

    [Fact]
    public void A_download_that_was_cut_resumes_after_a_restart()
    {
        ContentFile file = _origin.Publish();
        _origin.Server.Faults.Add(new() { CutAfter = 400, Times = 1 });
        _origin.Sync(file);
        Assert.Equal((false, 400), (Store.IsHere(file), Store.PartBytes(file)));

        _origin.Store = _origin.NewStore();
        Store.Sweep([file]);
        _origin.Sync(file);

        _origin.AssertCached(file);
        Assert.Equal([$"GET /c/{file} 200", $"GET /c/{file} bytes=400- 206"], _origin.Server.Log);
        Assert.Equal((1, 1), (Store.Landed, Store.Synced));
    }

    [Theory]
    [InlineData(1000, false, "")]
    [InlineData(1000, true, "200")]
    [InlineData(1001, false, "200")]
    [InlineData(400, true, "bytes=400- 206,200")]
    public void Whatever_an_earlier_run_left_the_right_bytes_land(int partBytes, bool isDamaged, string answers)
    {
        ContentFile file = _origin.Publish();
        byte[] part = _origin.BytesOf(file);
        Array.Resize(ref part, partBytes);
        if (isDamaged) part[0]++;
        File.WriteAllBytes(Store.PartPath(file), part);

        _origin.Sync(file);
        _origin.Sync(file);

        _origin.AssertCached(file);
        Assert.Equal(answers, string.Join(',', _origin.Server.Log).Replace($"GET /c/{file} ", ""));
    }

    [Fact]
    public void A_file_that_arrives_whole_but_wrong_is_refused_until_it_is_forgotten()
    {
        ContentFile file = _origin.Publish();
        _origin.Server.Faults.Add(new() { Damages = true, Times = 1 });
        _origin.Sync(file);
        _origin.Sync(file);
        Assert.Equal("size or hash mismatch", Store.FailureOf(file));
        Assert.False(Store.Owes([file]));
        Assert.Empty(Directory.GetFiles(Store.CacheDir));

        Store.Forget(file);
        _origin.Sync(file);

        _origin.AssertCached(file);
    }

    [Theory]
    [InlineData("missing", "ProtocolError 404", 0)]
    [InlineData("short", "size or hash mismatch", 0)]
    [InlineData("gone", "ConnectionError", 400)]
    public void Trouble_with_the_server_leaves_the_file_owed(string trouble, string failure, int partBytes)
    {
        ContentFile file = _origin.Publish();
        if (trouble == "short") File.WriteAllBytes(_origin.ServedPath(file), [1]);
        else File.WriteAllBytes(Store.PartPath(file), _origin.BytesOf(file)[..400]);
        if (trouble == "missing") File.Delete(_origin.ServedPath(file));
        if (trouble == "gone") _origin.Server.Stop();

        _origin.Sync(file);

        Assert.StartsWith(failure, Store.FailureOf(file));
        Assert.Equal((true, partBytes), (Store.Owes([file]), Store.PartBytes(file)));
    }

    [Fact]
    public void A_cache_that_cannot_be_written_refuses_the_file_and_ends_the_sync()
    {
        ContentFile file = _origin.Publish();
        Directory.Delete(Store.CacheDir);
        File.WriteAllText(Store.CacheDir, "");

        _origin.Sync(file);

        Assert.StartsWith("DataError", Store.FailureOf(file));
        Assert.False(Store.Owes([file]));
    }

    [Fact]
    public void While_fetching_is_blocked_only_finished_downloads_land()
    {
        ContentFile finished = _origin.Publish(), other = _origin.Publish();
        File.WriteAllBytes(Store.PartPath(finished), _origin.BytesOf(finished));
        Store.FetchBlocked = true;

        _origin.Sync(other, finished);

        _origin.AssertCached(finished);
        Assert.True(Store.Owes([other]));
        Assert.Empty(_origin.Server.Log);
    }

    [Fact]
    public void Two_files_run_at_once_and_those_asked_for_go_first()
    {
        ContentFile member = _origin.Publish(), pack = _origin.PublishPack([member, _origin.Publish()]);
        ContentFile[] files = [.. Enumerable.Range(0, 5).Select(_ => _origin.Publish()), pack];
        List<int> started = [];
        var opened = new TaskCompletionSource();
        _origin.Store = _origin.NewStore(send: async (call, cancel) =>
        {
            started.Add(Array.FindIndex(files, file => call.Url.EndsWith(file.Name)));
            await opened.Task;
            return await Http.Send(call, cancel);
        });

        foreach (ContentFile asked in (ContentFile[])[member, files[3], member]) Assert.False(Store.TryResolve(asked, out _));
        Task sync = Store.SyncAsync(files);
        Assert.Equal([5, 3], started);

        Store.Want(files[4]);
        Assert.Same(sync, Store.SyncAsync(files));
        opened.SetResult();
        _origin.Frames.Finish(sync);

        Assert.Equal([5, 3, 4, 0, 1, 2], started);
        Assert.Equal((6, 1, false), (Store.Landed, Store.Synced, Store.Syncing));
        Assert.True(Store.SyncAsync(files).IsCompleted);
    }

    [Fact]
    public void A_pack_brings_the_members_that_are_missing_and_is_not_kept()
    {
        ContentFile[] members = [_origin.Publish(), _origin.Publish(), _origin.Publish()];
        ContentFile pack = _origin.PublishPack(members);
        File.WriteAllBytes(Store.CachePath(members[1]), new byte[Origin.FileBytes]);
        Assert.False(Store.IsHere(pack));

        _origin.Sync(pack);

        _origin.AssertCached(members[0]);
        _origin.AssertCached(members[2]);
        Assert.Equal(new byte[Origin.FileBytes], File.ReadAllBytes(Store.CachePath(members[1])));
        Assert.Equal((true, 1, 3), (Store.IsHere(pack), Store.Landed, Directory.GetFiles(Store.CacheDir).Length));
        Assert.True(Store.Forget(pack));
        Assert.Empty(Directory.GetFiles(Store.CacheDir));
    }

    [Theory]
    [InlineData(1000, "isn't its name")]
    [InlineData(999, "pack of 2000 bytes of files is 1999")]
    public void A_pack_that_does_not_hold_its_members_writes_none(int secondBytes, string failure)
    {
        ContentFile[] members = [_origin.Publish(), _origin.Publish()];
        ContentFile pack = _origin.PublishPack(members, [.. _origin.BytesOf(members[0]), .. new byte[secondBytes]]);

        _origin.Sync(pack);

        Assert.EndsWith(failure, Store.FailureOf(pack));
        Assert.Empty(Directory.GetFiles(Store.CacheDir));
        Assert.False(Store.Owes([pack]));
    }

    [Theory]
    [InlineData(true, false, false, true)]
    [InlineData(true, true, true, true)]
    [InlineData(true, true, false, false)]
    [InlineData(false, false, true, false)]
    public void With_an_origin_only_embedded_files_are_used_in_place(bool embedded, bool staged, bool isPackaged, bool isInPlace)
    {
        ContentFile file = _origin.Publish() with { Embedded = embedded };
        if (isPackaged) File.WriteAllBytes(_origin.Package + file.Name, _origin.BytesOf(file));
        _origin.Store = _origin.NewStore(staged);

        _origin.Sync(file);

        Assert.True(Store.IsHere(file, out string address));
        Assert.Equal(FileAddress.Of(isInPlace ? _origin.Package + file.Name : Store.CachePath(file)), address);
    }

    [Fact]
    public void A_package_that_is_no_folder_is_copied_from_its_start_even_while_fetching_is_blocked()
    {
        ContentFile file = _origin.Publish() with { Embedded = true };
        _origin.Store = new("https://cats.invalid/", Store.CacheDir, _origin.Server.Settings.ContentOrigin);
        Store.FetchBlocked = true;
        File.WriteAllBytes(Store.PartPath(file), [1]);

        _origin.Sync(file);

        _origin.AssertCached(file);
        Assert.Equal([$"GET /c/{file} 200"], _origin.Server.Log);
    }
}
