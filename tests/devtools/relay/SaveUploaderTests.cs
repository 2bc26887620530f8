/*
 * Checks how SaveUploader queues and limits uploads, with a fake sender whose tasks the test
 * completes by hand.
 */
using Lanternloft.Devtools;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class SaveUploaderTests
{
    readonly List<byte[]> _sent = [];
    TaskCompletionSource _arrival = new();

    [Fact]
    public void Of_the_saves_that_come_during_an_upload_only_the_newest_follows()
    {
        var uploader = new SaveUploader((frame, _, _) =>
        {
            _sent.Add(frame);
            return _arrival.Task;
        });

        // Save 1 goes out at once and stays pending, so save 3 takes the place of save 2 in the
        // wait.
        for (byte save = 1; save <= 3; save++) uploader.Offer([save], default, "");
        (TaskCompletionSource first, _arrival) = (_arrival, new());
        // The swap above comes first, so the follow-up upload gets a fresh task that is still
        // pending.
        first.SetResult();

        Assert.Equal([[1], [3]], _sent);
    }

    [Fact]
    public void A_save_beyond_a_megabyte_is_logged_and_left_out()
    {
        using var log = new LogCapture();
        // 1,048,000 bytes of save, 1,000 of prefs and 4 that Frame adds make 1,049,004.
        new SaveUploader((frame, _, _) => throw new InvalidOperationException()).Offer(
            SaveUploader.Frame(new byte[1_048_000], new string(' ', 1000)), default, "");

        Assert.Contains("save and prefs too big to upload - bytes=1049004", Assert.Single(log.Messages));
    }
}
