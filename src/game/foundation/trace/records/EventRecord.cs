namespace Lanternloft.Foundation;

public readonly record struct EventRecord(int Frame, TraceEvent Kind, string? Text, double? Num);
