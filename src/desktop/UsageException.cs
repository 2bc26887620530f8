namespace Lanternloft.Desktop;

/// <summary>The command line is wrong. The message tells the person who typed it how.</summary>
sealed class UsageException(string message) : Exception(message);
