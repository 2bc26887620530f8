namespace Lanternloft.Trials;

/// <summary>A simulated player is stuck, or has seen the game break one of its rules.</summary>
public sealed class PlayFault(string message) : Exception(message);
