namespace Lanternloft.Features;

/// <summary>The ways in which Mousy can be told to misbehave.</summary>
[Flags]
public enum StoreFault
{
    None = 0,

    /// <summary>She has yet to tell her prices.</summary>
    NoPrices = 1 << 0,

    NoAnswer = 1 << 1,

    /// <summary>She refuses the last stroke. Those before it stay given.</summary>
    Refuses = 1 << 2,

    AlreadyOwned = 1 << 3,

    /// <summary>What is paid for is reported only after the next start.</summary>
    ReportsLate = 1 << 4,

    /// <summary>Each purchase is reported twice, and again once it is finished.</summary>
    ReportsAgain = 1 << 5,
}

public sealed class StoreSwitches(IPref prefs) : FaultSwitches<StoreFault>(prefs, "MousyStore.Faults");
