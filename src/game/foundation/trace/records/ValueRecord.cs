namespace Lanternloft.Foundation;

public readonly record struct ValueRecord(int Frame, Topic Topic, string Key, TraceValue Value);
