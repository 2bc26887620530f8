namespace Lanternloft.Engine;

/// <summary>The game cannot start or go on, for a reason outside it. The message is one sentence for the player.</summary>
public class HostException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>Another instance of the game holds the data folder.</summary>
public sealed class AlreadyRunningException(string message, Exception cause) : HostException(message, cause);
