using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>A product that has been granted, and what it gave.</summary>
public readonly record struct ObtainedProduct(IAPProductType Product, IAPReward Reward);

/// <summary>Grants products, and holds them until they are celebrated.</summary>
public sealed class IAPFlow(
    UserData userData, UserPref pref, SaveFlag saveFlag, Badges badges, PremiumCatEventProvider premiumCats,
    AchievementFulfillCheckDaemon achievements)
{
    readonly Queue<ObtainedProduct> _uncelebrated = [], _infinite = [];
    uint _leftByEarlierHome = pref.UncelebratedProducts.Value;

    public bool HasUncelebrated => _uncelebrated.Count + _infinite.Count > 0;

    /// <summary>Whether a premium cat has moved in for whom this home was not built.</summary>
    public bool NeedsNewHome => userData.PremiumCatEvent.IsEngaging() && !premiumCats.ResolveEngagingEvent(out _, out _);

    /// <summary>Takes over what an earlier home has granted but not celebrated, as when the game was killed.</summary>
    public void Recall()
    {
        foreach (IAPProductType product in IAPProductUtils.All.Where(IsLeft))
        {
            IAPReward reward = default;
            IAPApplier.CollectReward(product, ref reward);
            Enqueue(new(product, reward));
        }
        _leftByEarlierHome = 0;
    }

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
        foreach (BadgeKey key in (BadgeKey[])[BadgeKey.PencilStore, BadgeKey.TowerSkin, BadgeKey.NonogramSkin])
            badges.Invalidate(key);

        bool isKnownCat = product.IsPremiumCatProduct(out CatType cat) && residents[cat];
        bool isAbout = premiumCats.Any(out CatType about) && about == cat;
        if (isAbout && userData.PremiumCatEvent.IsEngaging(cat)) premiumCats.SyncStateToEngaging(cat);
        if (reward != default && !isKnownCat) Enqueue(new(product, reward));

        // Last, since what is left to celebrate goes to disk with the save.
        saveFlag.Urge();
        return reward;
    }

    public bool TryTake(out ObtainedProduct obtained)
    {
        bool isTaken = _uncelebrated.TryDequeue(out obtained) || _infinite.TryDequeue(out obtained);
        NoteUncelebrated();

        // The celebration begins in this very frame, so that the news of a goal waits for its end.
        if (isTaken) achievements.LookAgain();
        return isTaken;
    }

    public bool TryTakeWithoutLook(out ObtainedProduct obtained) =>
        _uncelebrated.TryPeek(out obtained) && !obtained.Product.BundledSkin(out _) && TryTake(out obtained);

    static uint BitOf(IAPProductType product) => 1u << (int)product;

    // A cat that has moved in needs no welcome any more, and days that are over no fanfare.
    bool IsLeft(IAPProductType product) => (_leftByEarlierHome & BitOf(product)) != 0 && userData.IAPHistory.Any(product)
        && !product.IsPremiumCatProduct(out _)
        && (product.GetReward().InfinitePencilDays == 0 || userData.PencilState.IsInfinite());

    // Infinite pencils come last: they set the counter to all that is stored, which others would then add to.
    void Enqueue(ObtainedProduct obtained)
    {
        (obtained.Reward.InfinitePencilDuration != default ? _infinite : _uncelebrated).Enqueue(obtained);
        NoteUncelebrated();
    }

    void NoteUncelebrated() => pref.UncelebratedProducts.Value =
        _uncelebrated.Concat(_infinite).Aggregate(0u, static (bits, obtained) => bits | BitOf(obtained.Product));
}
