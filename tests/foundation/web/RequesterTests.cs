namespace Lanternloft.Tests.Foundation;

public class RequesterTests
{
    const int Timeout = 30;

    [Theory]
    [InlineData(200, true, "purr")]
    [InlineData(404, false, null)]
    public async Task Only_a_success_counts(int status, bool answers, string? text)
    {
        using var server = new LoopbackServer(_ => LoopbackServer.Answer(status, "purr"));

        Assert.Equal(answers, await Requester.PingAsync(server.Url, Timeout));
        Assert.Equal(text, await Requester.GetTextAsync(server.Url, Timeout));
    }

    [Theory]
    [InlineData(200, "\uFEFF{\"interval\": 30}", 30, 0)]
    [InlineData(200, "<html>", null, 1)]
    [InlineData(500, "<html>", null, 0)]
    public async Task A_record_is_read_and_only_bad_json_is_logged(int status, string body, int? interval, int logged)
    {
        using var server = new LoopbackServer(_ => LoopbackServer.Answer(status, body));
        using var log = new LogCapture();

        Settings? settings = await Requester.GetJsonObjectAsync<Settings>(server.Url, Timeout);

        Assert.Equal((interval, logged), (settings?.interval, log.Entries.Count));
    }

    public sealed class Settings
    {
        public int interval;
    }
}
