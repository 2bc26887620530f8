using System.Text.Json;
using Lanternloft.Services;
using Lanternloft.UI;

namespace Lanternloft.Tests.Services;

[Collection(typeof(SharedState))]
public sealed class AnalyticsTests
{
    [Fact]
    public void Events_arrive_in_order_also_after_one_has_failed()
    {
        using var log = new LogCapture();
        using var spy = new AnalyticsSpy();

        FA.Log("First");
        FA.Log("");
        FA.Begin("Second").Add("Big", uint.MaxValue).Add("On", true).Add("Sec", 1.5f).Add("Name", "Toast").Log();

        Assert.Equal(["First", "Second: Big=4294967295, On=1, Sec=1.5, Name=Toast"], spy.Heard);
    }

    [Fact]
    public void No_event_is_lost_or_mixed_up_between_threads()
    {
        using var spy = new AnalyticsSpy();

        Parallel.For(0, 2000, number => FA.Begin("Paid").Add("A", number).Add("B", number).Log());

        Assert.Equal(Enumerable.Range(0, 2000).Select(n => $"Paid: A={n}, B={n}").Order(), spy.Starting("Paid").Order());
    }

    [Fact]
    public void A_throw_away_player_is_not_reported()
    {
        using var spy = new AnalyticsSpy();
        FakeMode.Active = true;

        FA.Log("First");

        Assert.Empty(spy.Heard);
    }

    [Fact]
    public void Facts_wait_for_the_start_and_the_last_value_wins()
    {
        using var stage = new Stage(100, 100);
        using var spy = new AnalyticsSpy();
        AnalyticsUtils.SetAdRoute("First");
        AnalyticsUtils.SetAdRoute("Second");
        TelemetryUserId.Set("42");
        Assert.Empty(spy.Heard);

        Assert.True(AnalyticsUtils.InitializeAsync().IsCompletedSuccessfully);
        TelemetryUserId.Push();

        Assert.Equal(["property AdRoute=Second"], spy.Starting("property AdRoute"));
        Assert.Contains("property ColorBlindMode=off", spy.Heard);
        Assert.Equal("user 42", spy.Heard[^1]);

        using var undo = new Undo(() => ColorBlindMode.Enabled = false);
        ColorBlindMode.Enabled = true;
        Assert.Equal("property ColorBlindMode=on", spy.Heard[^1]);
    }

    [Fact]
    public void Errors_stay_in_the_log_while_they_are_not_forwarded()
    {
        using var log = new LogCapture();
        using var spy = new AnalyticsSpy();

        CrashReportLogger.EnableLogging();
        new AudioClip([], samples: 1, frequency: 1, isStreamed: true) { Name = "Purr" }.Fail(new("Scratched."));
        EngineLog.Error("Something else.");
        EngineLog.Warn("Only a warning.");
        CrashReportLogger.DisableLogging();
        EngineLog.Error("Out of focus.");

        Assert.Equal(
            ["error AudioError: The sound 'Purr' is damaged and stays silent: Scratched.", "error LoggedError: Something else."],
            spy.Starting("error"));
        Assert.Equal("Out of focus.", log.Messages[^1]);
    }

    [Fact]
    public void The_file_keeps_the_latest_events_within_its_size()
    {
        using var folder = new TempFolder();
        var file = new AnalyticsFile(folder[AnalyticsFile.Name], mostBytes: 1000);

        for (int number = 0; number < 100; number++) file.Log("Won", [new("Level", number), new("Sec", double.NaN)]);

        Assert.All(Directory.GetFiles(folder.Path), path => Assert.InRange(new FileInfo(path).Length, 1, 1000));
        Assert.Equal(
            ["analytics.jsonl", "analytics.old.jsonl"], Directory.GetFiles(folder.Path).Select(Path.GetFileName).Order());
        using var last = JsonDocument.Parse(File.ReadLines(folder[AnalyticsFile.Name]).Last());
        Assert.Equal(99, last.RootElement.GetProperty("with").GetProperty("Level").GetInt32());
    }
}
