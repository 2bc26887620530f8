namespace Lanternloft.Engine;

/// <summary>The numbers are stored in traces.</summary>
public enum LogKind : byte
{
    Error = 0,
    Assertion = 1,
    Warning = 2,
    Message = 3,
    Exception = 4,
}
