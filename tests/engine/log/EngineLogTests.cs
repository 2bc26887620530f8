namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class EngineLogTests
{
    [Fact]
    public void A_listener_that_logs_does_not_hear_itself()
    {
        using var log = new LogCapture();
        Action<string, string, LogKind> echo = (message, _, _) =>
        {
            if (message == "Meow.") EngineLog.Warn("Echo.");
        };

        EngineLog.Written += echo;
        EngineLog.Warn("Meow.");
        EngineLog.Written -= echo;
        EngineLog.Exception(new TimeoutException("Dinner is late."));

        Assert.Equal([(LogKind.Warning, "Meow."), (LogKind.Exception, "TimeoutException: Dinner is late.")], log.Entries);
    }

    [Fact]
    public void A_log_on_a_full_disk_does_not_end_the_game()
    {
        TextWriter real = Console.Error;
        Console.SetError(new FullDisk());
        try
        {
            EngineLog.Print("The disk is full.");
        }
        finally
        {
            Console.SetError(real);
        }
    }

    sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? line) => throw new IOException("No space left on device");
    }
}
