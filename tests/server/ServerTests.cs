using System.Net;
using Lanternloft.Server;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Server;

public sealed class ServerTests : IDisposable
{
    const string Name = "00000000000000ff.tex.gz";

    readonly TempFolder _baked = new();
    readonly TestServer _server;

    public ServerTests()
    {
        _baked.Write($"content/{Name}", "0123456789");
        _baked.Write("content/notes.txt", "private");
        _server = new TestServer(_baked.Path);
    }

    public void Dispose()
    {
        _server.Dispose();
        _baked.Dispose();
    }

    [Theory]
    [InlineData(Name, null, 200, "0123456789")]
    [InlineData(Name, "bytes=7-", 206, "789")]
    [InlineData(Name, "bytes=10-", 416, "")]
    [InlineData("00000000000000aa.ogg", null, 404, "")]
    [InlineData("notes.txt", null, 404, "")]
    [InlineData("..%2Fcontent%2F" + Name, null, 404, "")]
    public async Task Content_is_served_by_name_and_range_and_nothing_else(string name, string? range, int status, string text)
    {
        HttpReply reply = await GetAsync(name, range);

        Assert.Equal((status, text), (reply.Status, reply.Text));
    }

    [Fact]
    public async Task A_fault_strikes_only_the_answers_that_it_names()
    {
        _server.Faults.Add(new() { PathHolds = ".ogg", CutAfter = 0 });
        _server.Faults.Add(new() { PathHolds = ".tex", Damages = true, Times = 1 });

        Assert.NotEqual("0123456789", (await GetAsync(Name)).Text);
        Assert.Equal("0123456789", (await GetAsync(Name)).Text);
    }

    [Fact]
    public async Task A_delayed_answer_runs_into_the_time_out()
    {
        _server.Faults.Add(new() { Delay = TimeSpan.FromHours(1) });
        var call = new HttpCall(_server.Settings.ContentOrigin + Name) { TimeoutSeconds = 1 };

        Assert.Equal("No answer came within 1 s.", (await Http.Send(call, TestContext.Current.CancellationToken)).Error);
    }

    [Fact]
    public void It_listens_on_this_machine_alone_and_behaves_unless_told_otherwise()
    {
        Assert.True(ServerOptions.Parse([]) is { Fault: null } plain && IPAddress.IsLoopback(plain.Listen.Address));
        Assert.Equal(
            new Fault { Delay = TimeSpan.FromSeconds(0.5), CutAfter = 9, Damages = true, Times = 2 },
            ServerOptions.Parse("--delay 0.5 --cut 9 --damage --times 2".Split(' ')).Fault);
    }

    [Fact]
    public void A_checkout_keeps_its_keys_and_accounts_out_of_the_sources() =>
        Assert.Equal(Path.Combine(Checkout.Root, "artifacts/server"), ServerOptions.Parse([]).DataFolder);

    [Theory]
    [InlineData("--cut -1", "from 0")]
    [InlineData("--ad-route 300", "to 255")]
    [InlineData("--fail 99", "from 200 to 599")]
    [InlineData("--baked NOWHERE", "no folder")]
    [InlineData("--listen 127.0.0.1", "with a port")]
    [InlineData("--listen ::1", "with a port")]
    public void An_option_that_could_not_work_is_refused(string line, string sentence) =>
        Assert.Contains(sentence, Assert.Throws<FormatException>(() => ServerOptions.Parse(line.Split(' '))).Message);

    Task<HttpReply> GetAsync(string name, string? range = null)
    {
        var call = new HttpCall(_server.Settings.ContentOrigin + name);
        if (range is not null) call.Headers["Range"] = range;
        return Http.Send(call, TestContext.Current.CancellationToken);
    }
}
