using Lanternloft.GameRules;

namespace Lanternloft.World;

/// <summary>News between features that do not know each other. Anybody may listen with += or raise with ?.Invoke.</summary>
public sealed class GameEventBus
{
    public Action<NonogramMainTrack>? OnNonogramTrackChanged { get; set; }

    public Action? OnNonogramAscensionChanged { get; set; }

    public Action<InteriorKey>? OnInteriorPurchased { get; set; }

    public Action<InteriorKey>? OnInteriorDeliveryTransition { get; set; }

    public Action<CatType>? OnAfterCatMoveIn { get; set; }

    /// <summary>The player has looked at what to do next.</summary>
    public Action? OnQuestChecked { get; set; }

    public Action<MissionKey>? OnMissionStarted { get; set; }

    public Action<MissionKey>? OnMissionCompleted { get; set; }

    /// <summary>A gathering has begun while a screen covers the home, and waits for that to be left.</summary>
    public Action? OnPremiumCatGatheringStandby { get; set; }
}
