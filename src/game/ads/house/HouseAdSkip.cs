using System.Runtime.CompilerServices;

namespace Lanternloft.Ads;

/// <summary>Lets the player skip a house ad that begins while it is held. Any other network has its own rule.</summary>
public sealed class HouseAdSkip
{
    readonly HoldCount _holds = new(nameof(HouseAdSkip));

    public bool IsAllowed => _holds.Any;

    public Hold Allow([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _holds.Take(member, file);
}
