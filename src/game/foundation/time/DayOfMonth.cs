namespace Lanternloft.Foundation;

/// <summary>A day's number within its month, from 1 to 31.</summary>
public enum DayOfMonth : byte;
