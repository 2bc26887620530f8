namespace Lanternloft.Foundation;

/// <param name="Repeat">How many equal lines followed this one and were folded into it.</param>
public record struct LogRecord(int Frame, LogKind Type, string Message, string? Stack, int Repeat = 0);
