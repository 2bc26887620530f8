namespace Lanternloft.Engine;

/// <summary>The game cannot start, for a reason that the player can mend. The message is one sentence meant for them.</summary>
public sealed class StartException(string message, Exception? cause = null) : Exception(message, cause);
