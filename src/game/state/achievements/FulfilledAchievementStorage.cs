using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The achievements whose goal is met and whose reward waits. It is not saved: each home works it out anew.</summary>
public sealed class FulfilledAchievementStorage
{
    BitField64 _data;

    /// <summary>The player has just reached a goal.</summary>
    public event Action<AchievementKey>? OnSet;

    /// <summary>The last reward that waited has been collected.</summary>
    public event Action? OnEmptied;

    public bool this[AchievementKey key] => _data[key.Idx()];

    public bool Any() => _data.Any();

    public void Set(AchievementKey key, bool notify)
    {
        _data.Set(key.Idx());
        if (notify) OnSet?.Invoke(key);
    }

    public void Unset(AchievementKey key)
    {
        _data.Unset(key.Idx());
        if (!Any()) OnEmptied?.Invoke();
    }

    public void Clear() => _data = default;
}
