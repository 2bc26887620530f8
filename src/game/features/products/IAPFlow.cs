using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A product that has been granted, and what it gave.</summary>
public readonly record struct ObtainedProduct(IAPProductType Product, IAPReward Reward);

/// <summary>Grants products, and holds them until the home celebrates them. The counters follow only then.</summary>
public sealed class IAPFlow(UserData userData, SaveFlag saveFlag, Badges badges, PremiumCatEventProvider premiumCats)
{
    readonly Queue<ObtainedProduct> _uncelebrated = [], _infinite = [];

    public bool HasUncelebrated => _uncelebrated.Count + _infinite.Count > 0;

    /// <summary>Whether a premium cat has moved in for whom this home was not built.</summary>
    public bool NeedsNewHome => userData.PremiumCatEvent.IsEngaging() && !premiumCats.ResolveEngagingEvent(out _, out _);

    /// <summary>Grants what the store reports, each purchase once. The store hears of it as soon as the save has it.</summary>
    /// <returns>Whether that gave the player anything.</returns>
    public bool Collect(IStore store)
    {
        bool hasGiven = false;
        foreach (IAPModel purchase in store.Paid)
        {
            if (!userData.IAPHistory.Contains(purchase.TransactionId)) hasGiven |= Grant(purchase) != default;

            // One that this build doesn't know stays at the store for the next.
            if (userData.IAPHistory.Contains(purchase.TransactionId)) saveFlag.AfterSave(() => store.Finish(purchase.TransactionId));
        }
        return hasGiven;
    }

    /// <summary>As if a store had just sold it. <see cref="HomeIAPLongtakeRunner.RunAsync"/> shows it to the player.</summary>
    public IAPReward Grant(IAPProductType product)
    {
        var id = (IAPTransactionId)1;
        while (userData.IAPHistory.Contains(id)) id++;
        return Grant(new IAPModel(product, id));
    }

    IAPReward Grant(IAPModel purchase)
    {
        IAPProductType product = purchase.ProductType;
        CatMask residents = userData.CatRepo.Mask;
        IAPReward reward = IAPApplier.ApplyRewardAndAddToIAPHistory([purchase], userData);
        Trace.Event(TraceEvent.Purchase, product);
        if (product is IAPProductType.PiggyBank_Half or IAPProductType.PiggyBank_Full) userData.PiggyBank.Invalidate();
        saveFlag.Urge();
        foreach (BadgeKey key in (BadgeKey[])[BadgeKey.PencilStore, BadgeKey.TowerSkin, BadgeKey.NonogramSkin])
            badges.Invalidate(key);

        bool isKnownCat = product.IsPremiumCatProduct(out CatType cat) && residents[cat];
        bool isAbout = premiumCats.Any(out CatType about) && about == cat;
        if (isAbout && userData.PremiumCatEvent.IsEngaging(cat)) premiumCats.SyncStateToEngaging(cat);
        if (reward.InfinitePencilDuration != default) _infinite.Enqueue(new(product, reward));
        else if (reward != default && !isKnownCat) _uncelebrated.Enqueue(new(product, reward));
        return reward;
    }

    /// <summary>Infinite pencils come last: they set the counter to all that is stored, which others would then add to.</summary>
    public bool TryTake(out ObtainedProduct obtained) =>
        _uncelebrated.TryDequeue(out obtained) || _infinite.TryDequeue(out obtained);

    public bool TryTakeWithoutLook(out ObtainedProduct obtained) =>
        _uncelebrated.TryPeek(out obtained) && !obtained.Product.BundledSkin(out _) && _uncelebrated.TryDequeue(out obtained);
}
