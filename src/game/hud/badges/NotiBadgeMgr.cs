using Lanternloft.State;

namespace Lanternloft.HUD;

/// <summary>The "something new" flags among the player's preferences, and the <see cref="NotiBadge"/>s that show them.</summary>
public sealed class NotiBadgeMgr(UserPref pref)
{
    readonly List<(NotiBadgeGroup Group, NotiBadge Badge)> _consumeListeners = [];

    public bool Check(NotiBadgeKey key) => FlagOf(key).Value;

    /// <summary>A badge that is on screen already shows its dot only when it is next enabled.</summary>
    public void Mark(NotiBadgeKey key)
    {
        FlagOf(key).On();

        // A new rosette is also new in the collection.
        if (key.Group == NotiBadgeGroup.AscensionRosette) Mark(NotiBadgeKey.AscensionRosetteCollection());
    }

    /// <returns>Whether there was anything new in the key's group.</returns>
    public bool Consume(NotiBadgeKey key)
    {
        if (!FlagOf(key).Off()) return false;

        foreach (var (group, badge) in _consumeListeners)
            if (group == key.Group) badge.HideDot();
        return true;
    }

    internal void ListenConsume(NotiBadgeKey key, NotiBadge badge) => _consumeListeners.Add((key.Group, badge));

    internal void UnlistenConsume(NotiBadgeGroup group, NotiBadge badge)
    {
        if (!_consumeListeners.Remove((group, badge))) L.E($"badge not listening - group={group}");
    }

    PrefBool FlagOf(NotiBadgeKey key) => key.Group switch
    {
        NotiBadgeGroup.AscensionRosette => pref.AscensionRosetteHasNew,
        NotiBadgeGroup.AscensionRosetteCollection => pref.AscensionRosetteCollectionHasNew,
        _ => throw new ArgumentOutOfRangeException(nameof(key)),
    };
}
