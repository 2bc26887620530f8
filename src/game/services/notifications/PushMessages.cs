namespace Lanternloft.Services;

/// <summary>Messages that a server sends to this device. No desktop has a service for them, and so no address.</summary>
public static class PushMessages
{
    /// <returns>Empty when there is none.</returns>
    public static Func<Task<string>> RequestTokenAsync { get; set; } = () => Task.FromResult("");
}
