namespace Lanternloft.Foundation;

/// <summary>A group of values that is recorded only while it is switched on.</summary>
public enum Topic : byte { Camera, Node }
