namespace Lanternloft.Tests.Engine;

public sealed class LogFileTests : IDisposable
{
    readonly TempFolder _folder = new();

    [Fact]
    public void Every_line_of_every_thread_is_kept_with_its_time_also_before_there_is_a_data_folder()
    {
        var log = new LogFile(_folder["data/log.txt"]);

        Parallel.For(0, 200, number => log.Add($"Meow {number}."));

        string[] lines = File.ReadAllLines(_folder["data/log.txt"]);
        Assert.All(lines, line => Assert.Matches(@"^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d Meow", line));
        Assert.Equal(200, lines.Distinct().Count());
    }

    [Fact]
    public void A_log_that_cannot_be_written_does_not_end_the_game() => new LogFile(_folder.Path).Add("Meow.");

    public void Dispose() => _folder.Dispose();
}
