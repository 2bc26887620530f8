namespace Lanternloft.Devtools;

/// <summary>What the test hub's answers mean to a device.</summary>
static class HubStatus
{
    public const int NoCommand = 204;

    /// <summary>The device is not on the hub's list, and enrols.</summary>
    public const int Stranger = 403;

    /// <summary>The hub keeps no such uploads, and gets no more of them.</summary>
    public const int KeepsNone = 404;

    /// <summary>Whether sending the same once more would be refused too.</summary>
    public static bool IsFinal(int status) => status is >= 400 and < 500;
}
