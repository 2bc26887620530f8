using static Lanternloft.Tests.LoopbackServer;

namespace Lanternloft.Tests.Engine;

public class HttpTests
{
    [Theory]
    [InlineData(200, "고양이", HttpEnd.Success)]
    [InlineData(204, "", HttpEnd.Success)]
    [InlineData(404, "no such cat", HttpEnd.ProtocolError)]
    [InlineData(503, "", HttpEnd.ProtocolError)]
    public async Task The_reply_tells_status_headers_and_text(int status, string body, HttpEnd end)
    {
        using var server = new LoopbackServer(_ => Answer(status, body, "X-Mood: sleepy"));

        HttpReply reply = await Http.Send(new HttpCall(server.Url));

        Assert.Equal((end, status, body, "sleepy"), (reply.End, reply.Status, reply.Text, reply.Headers["x-mood"]));
    }

    [Fact]
    public async Task A_body_is_posted_with_its_type_and_the_headers()
    {
        using var server = new LoopbackServer(_ => Answer(200));

        await Http.Send(new HttpCall(server.Url + "/save")
        {
            Body = [.. "fish"u8],
            ContentType = "application/octet-stream",
            Headers = { ["X-Player"] = "7" },
        });

        Assert.Matches(
            "(?s)^POST /save .*X-Player: 7\n.*Content-Type: application/octet-stream\n.*\n\nfish$", server.Requests.Single());
    }

    [Theory]
    [InlineData(null, "within 1 s")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf", "")]
    [InlineData("meow\r\n\r\n", "")]
    public async Task No_whole_answer_is_a_connection_error(string? answer, string reason)
    {
        using var server = new LoopbackServer(_ => answer);

        HttpReply reply = await Http.Send(new HttpCall(server.Url) { TimeoutSeconds = 1 });

        Assert.Equal(HttpEnd.ConnectionError, reply.End);
        Assert.Contains(reason, reply.Error);
    }

    [Fact]
    public async Task Only_a_cancellation_throws()
    {
        using var cancel = new CancellationTokenSource();
        using var server = new LoopbackServer(_ =>
        {
            cancel.Cancel();
            return null;
        });

        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => Http.Send(new HttpCall(server.Url), cancel.Token));
        Assert.Equal(HttpEnd.ConnectionError, (await Http.Send(new HttpCall("no address"))).End);
    }

    [Theory]
    [InlineData("http://cats.invalid/")]
    [InlineData("file:///etc/passwd")]
    public async Task A_redirect_cannot_lead_to_plain_http_elsewhere_or_to_a_file(string target)
    {
        using var server = new LoopbackServer(_ => Answer(302, header: $"Location: {target}"));

        HttpReply reply = await Http.Send(new HttpCall(server.Url));

        Assert.Equal(HttpEnd.ConnectionError, reply.End);
        Assert.Contains("neither HTTPS nor on this machine", reply.Error);
    }

    [Fact]
    public async Task Another_server_gets_the_range_but_no_secrets()
    {
        using var other = new LoopbackServer(_ => Answer(206, "tail"));
        using var first = new LoopbackServer(_ => Answer(302, header: $"Location: {other.Url}"));
        var call = new HttpCall(first.Url) { Headers = { ["Authorization"] = "secret", ["Range"] = "bytes=4-" } };

        HttpReply reply = await Http.Send(call);

        Assert.Equal("tail", reply.Text);
        Assert.Contains("Range: bytes=4-", other.Requests.Single());
        Assert.DoesNotContain("secret", other.Requests.Single());
    }

    [Fact]
    public async Task A_call_that_stays_on_its_server_never_reaches_another()
    {
        using var other = new LoopbackServer(_ => Answer(200));
        using var first = new LoopbackServer(_ => Answer(302, header: $"Location: {other.Url}"));

        Assert.Equal(HttpEnd.ConnectionError, (await Http.Send(new HttpCall(first.Url) { StaysOnServer = true })).End);
        Assert.Empty(other.Requests);
    }

    [Fact]
    public async Task A_circle_of_redirects_ends()
    {
        using var server = new LoopbackServer(_ => Answer(302, header: "Location: /again"));

        Assert.Equal(HttpEnd.ProtocolError, (await Http.Send(new HttpCall(server.Url))).End);
    }

    [Theory]
    [InlineData(206, "tail", "headtail")]
    [InlineData(200, "whole", "whole")]
    [InlineData(416, "an error page", "head")]
    public async Task A_resumed_download_keeps_its_file_sound(int status, string body, string expected)
    {
        using var folder = new TempFolder();
        using var server = new LoopbackServer(_ => Answer(status, body));
        string file = folder.Write("pack", "head");

        await Http.Send(new HttpCall(server.Url) { TargetFile = file, Appends = true, Headers = { ["Range"] = "bytes=4-" } });

        Assert.Equal(expected, File.ReadAllText(file));
    }

    [Theory]
    [InlineData(4, HttpEnd.Success, HttpEnd.Success)]
    [InlineData(3, HttpEnd.ConnectionError, HttpEnd.DataError)]
    public async Task An_answer_that_is_too_long_is_given_up(int mostBytes, HttpEnd inMemory, HttpEnd inFile)
    {
        using var folder = new TempFolder();
        using var server = new LoopbackServer(_ => "HTTP/1.1 200 OK\r\n\r\nfish");   // which does not tell its length
        var call = new HttpCall(server.Url) { MostBytes = mostBytes };

        Assert.Equal(inMemory, (await Http.Send(call)).End);
        Assert.Equal(inFile, (await Http.Send(call with { TargetFile = folder["fish"] })).End);
    }

    [Fact]
    public async Task A_full_disk_is_a_data_error()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "This system has no device that is always full.");
        using var server = new LoopbackServer(_ => Answer(200, "fish"));

        HttpReply reply = await Http.Send(new HttpCall(server.Url) { TargetFile = "/dev/full" });

        Assert.Equal(HttpEnd.DataError, reply.End);
        Assert.True(SafeFile.IsDiskFull(reply.FileError!));
    }

    [Fact]
    public async Task A_file_address_is_its_plain_path()
    {
        using var folder = new TempFolder();
        string address = FileAddress.Of(folder.Write("100% #1 cat.txt", "purr"));

        Assert.Equal("purr", (await Http.Send(new HttpCall(address))).Text);
        Assert.Equal(404, (await Http.Send(new HttpCall(address + "x"))).Status);
    }
}
