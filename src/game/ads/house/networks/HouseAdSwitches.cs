namespace Lanternloft.Ads;

/// <summary>The ways in which the stand-ins can be told to misbehave.</summary>
[Flags]
public enum HouseAdFault
{
    None = 0,
    Offline = 1 << 0,

    /// <summary>An ad blocker sends the direct network's name nowhere.</summary>
    HostBlocked = 1 << 1,

    NoRoute = 1 << 2,

    /// <summary>No fault, but a place where the law asks for the form.</summary>
    ConsentRequired = 1 << 3,

    ConsentFails = 1 << 4,
    ConsentSilent = 1 << 5,

    DirectNeverStarts = 1 << 6,
    DirectRefuses = 1 << 7,
    DirectThrows = 1 << 8,
    DirectNoFill = 1 << 9,

    /// <summary>A failure after which the preloader tries no more.</summary>
    DirectBadRequest = 1 << 10,

    DirectSilent = 1 << 11,
    AdapterNotReady = 1 << 12,

    MediationNeverStarts = 1 << 13,
    MediationNoFill = 1 << 14,
    MediationSilent = 1 << 15,

    // These hold for the showings of both networks.
    ShowFails = 1 << 16,
    ShowSilent = 1 << 17,
    RewardLate = 1 << 18,
    CloseLost = 1 << 19,
    ClosesTwice = 1 << 20,
}

public sealed class HouseAdSwitches(IPref prefs) : FaultSwitches<HouseAdFault>(prefs, "HouseAds.Faults");
