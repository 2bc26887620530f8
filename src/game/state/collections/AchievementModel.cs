using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class AchievementModel(AchievementKey key, AchievementStage currentStage = AchievementStage.Stage0)
{
    public AchievementKey Key => key;

    /// <summary>The stage being worked on; those before it are completed.</summary>
    public AchievementStage CurrentStage { get; set; } = currentStage;

    public bool AnyCompleted => CurrentStage > AchievementStage.Stage0;
    public bool AllCompleted => CurrentStage == AchievementStage.AllCompleted;
}
