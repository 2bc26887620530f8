using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The uncovered gifts that the player has not looked up yet.</summary>
public sealed class UserPref_GiftNews(PrefListU32 list)
{
    public bool this[GiftKey gift] => list.Value.Exists(entry => (GiftKey)entry == gift);

    public bool Any() => list.Value.Count > 0;

    public void AddUnique(GiftKey gift)
    {
        if (!this[gift]) list.Add(gift.Val());
    }

    public bool TryRemove(GiftKey gift) => list.Remove(gift.Val());

    public override string ToString() => list.ToString();
}
