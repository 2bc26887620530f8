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

/// <summary>The found pairs of a cat and a gift that it loves, which the player has not looked up yet.</summary>
public sealed class UserPref_GiftMatchNews(PrefListU32 list)
{
    public static uint Normalize(CatType cat, GiftKey gift) => (uint)cat << 8 | gift.Val();
    public static CatType GetCatType(uint entry) => (CatType)(entry >> 8);

    public bool Any() => list.Value.Count > 0;
    public bool Any(CatType cat) => list.Value.Exists(entry => GetCatType(entry) == cat);
    public bool Contains(CatType cat, GiftKey gift) => list.Contains(Normalize(cat, gift));

    public void AddUnique(CatType cat, GiftKey gift)
    {
        if (!Contains(cat, gift)) list.Add(Normalize(cat, gift));
    }

    public bool Remove(CatType cat, GiftKey gift) => list.Remove(Normalize(cat, gift));

    public void RemoveCat(CatType cat)
    {
        if (Any(cat)) list.Assign(list.Value.FindAll(entry => GetCatType(entry) != cat));
    }
}
