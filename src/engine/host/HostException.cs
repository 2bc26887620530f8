namespace Lanternloft.Engine;

/// <summary>The game cannot start or go on, for a reason outside it. The message is one sentence for the player.</summary>
public sealed class HostException(string message, Exception? cause = null) : Exception(message, cause);
