/*
 * Runs TraceQueue on a temporary folder with room for 10 bytes. A file's name holds its data, as
 * in 100.130.abc.7.gz, so a second queue opened on the same folder can take up what the first one
 * added. The outcome is read from Oldest, Dropped and the folder itself.
 */
using Lanternloft.Devtools;

namespace Lanternloft.Tests.Devtools;

public sealed class TraceQueueTests : IDisposable
{
    readonly TempFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void The_next_start_takes_up_whole_files_and_deletes_the_others()
    {
        Open().Add(100, 130, "abc", 7, [1]);
        // One name is that of an unfinished write, two do not parse, and the last has another
        // extension than the queue's.
        foreach (string name in new[] { "100.130.abc.8.gz.tmp", "x.gz", "1.2.abc.x.gz", "1.2.abc.3.jpg" })
            _folder.Write(name, "");

        Assert.Equal(new(_folder["100.130.abc.7.gz"], 100, 130, "abc", 7), Open().Oldest());
        Assert.Single(Directory.GetFiles(_folder.Path));
    }

    [Fact]
    public void The_oldest_files_make_room_and_a_refused_one_counts_as_lost()
    {
        TraceQueue queue = Open();
        // From counts down from 300, yet the file added first is the one that goes: age does not
        // follow From.
        for (int i = 0; i < 3; i++) queue.Add(300 - i, 0, "abc", i, new byte[4]);   // 12 bytes, and 10 fit
        Assert.Equal((299, 1), (queue.Oldest()!.Value.From, queue.Dropped));

        // A refusal raises Dropped from 1 to 2, while the plain removal after it leaves the count
        // alone.
        queue.Remove(queue.Oldest()!.Value, refused: true);
        queue.Remove(queue.Oldest()!.Value, refused: false);
        Assert.Equal((null, 2), (queue.Oldest(), queue.Dropped));

        // Eleven bytes exceed the limit even in an empty queue, so they count as lost and leave no
        // file.
        queue.Add(400, 0, "abc", 4, new byte[11]);
        Assert.Equal((null, 3), (queue.Oldest(), queue.Dropped));
        Assert.Empty(Directory.GetFiles(_folder.Path));
    }

    [Fact]
    public void It_goes_on_after_the_cache_was_cleared()
    {
        TraceQueue queue = Open();
        queue.Add(100, 0, "abc", 1, [1]);
        Directory.Delete(_folder.Path, recursive: true);

        // The file is already gone, but Remove must still take its entry out, and Add must then
        // make the folder again.
        queue.Remove(queue.Oldest()!.Value, refused: true);
        queue.Add(200, 0, "abc", 2, [2]);

        Assert.Equal([2], File.ReadAllBytes(queue.Oldest()!.Value.Path));
    }

    TraceQueue Open() => new(_folder.Path, mostBytes: 10, "gz");
}
