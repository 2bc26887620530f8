/*
 * Checks what the static logger L.E writes for messages and for exceptions. Each test opens a
 * LogCapture before logging, compares the captured entries as a whole, so that a surplus entry
 * fails too, and disposes the capture on leaving.
 */
namespace Lanternloft.Tests.Foundation;

public class ErrorLogTests
{
    /// <summary>
    /// An empty message drops the " - " separator as well, so the second line ends right after the
    /// place, at Feed:41.
    /// </summary>
    [Theory]
    [InlineData("The cat is missing.", "[REDACTED] Feed:41 - The cat is missing.")]
    [InlineData("", "[REDACTED] Feed:41")]
    public void A_message_names_the_place_it_came_from(string message, string line)
    {
        using var log = new LogCapture();

        L.E(message, null, "Feed", 41);

        Assert.Equal([(LogKind.Error, line)], log.Entries);
    }

    [Fact]
    public void Exceptions_are_logged_but_cancellations_are_not()
    {
        using var log = new LogCapture();

        L.E(new TaskCanceledException());
        L.E(new InvalidOperationException("No fish."));

        Assert.Equal([(LogKind.Exception, "InvalidOperationException: No fish.")], log.Entries);
    }

    [Fact]
    public void An_exception_without_a_readable_stack_becomes_one_error_line()
    {
        using var log = new LogCapture();

        L.E(new StacklessException());

        log.AssertOnly("(stack trace unavailable — System.NotSupportedException: No stack.)");
    }

    sealed class StacklessException : Exception
    {
        /// <summary>
        /// Reading the stack throws while the logger is describing the exception; the one entry
        /// must then name this second exception.
        /// </summary>
        public override string StackTrace => throw new NotSupportedException("No stack.");
    }
}
