using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>Holds the <see cref="AchievementToastLock"/> while it is enabled.</summary>
public sealed partial class AchievementNotificationLockBhv : Component
{
    [Inject] AchievementToastLock _lock;

    Hold? _hold;

    protected override void OnEnable() => _hold = _lock.Lock(Name);

    protected override void OnDisable() => _hold?.Dispose();
}
