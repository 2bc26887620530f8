using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The tokens gathered to win a premium cat, for which there is only so much time.</summary>
public sealed class PremiumCatGatheringModel(CatType cat, CatGatheringToken tokenAmount, GameDate expireDateExc)
{
    const int Days = GameConfig.PremiumCat_GatheringDays;

    public PremiumCatGatheringModel(PremiumCatGatheringV20 flat)
        : this((CatType)flat.Cat, (CatGatheringToken)flat.TokenAmount, new(flat.ExpireDateExc))
    {
        if (None() || !StoredValue.IsPremiumCat(flat.Cat, out _)) Clear();
    }

    public CatType Cat { get; private set; } = cat;
    public CatGatheringToken TokenAmount { get; set; } = tokenAmount;

    /// <summary>The first day on which it is too late.</summary>
    public GameDate ExpireDateExc { get; set; } = expireDateExc;

    public static PremiumCatGatheringModel Newb() => new(CatUtils.NoCat, default, default);

    /// <returns>0 without a gathering, which leaves its slot empty.</returns>
    public int Flat(FlatBufferBuilder b) =>
        Any() ? new PremiumCatGatheringV20(ExpireDateExc.Val, (byte)Cat, (byte)TokenAmount).Flat(b) : 0;

    public bool Any() => Cat.IsValid();
    public bool Any(out CatType cat) => (cat = Cat).IsValid();
    public bool None() => !Any();

    public bool IsFull() => TokenAmount.IsFull();
    public bool NotFull() => !IsFull();
    public bool IsProgressible(GameDate today) => Any() && NotFull() && today < ExpireDateExc;

    /// <summary>A full set of tokens is never lost, however long the player leaves the key.</summary>
    public bool IsExpired(GameDate today) => Any() && NotFull() && today >= ExpireDateExc;

    /// <summary>When its countdown ends. No wrong clock makes that longer than a gathering lasts.</summary>
    public StandardTime ShownEnd(GameDate today) => GameDate.Earlier(ExpireDateExc, today.AddDays(Days)).StartOfDay();

    public void Start(CatType cat, GameDate startDate) => (Cat, TokenAmount, ExpireDateExc) = (cat, 0, startDate.AddDays(Days));

    public void AddToken()
    {
        if (IsFull()) L.E("Cannot add token: already full.");
        else TokenAmount++;
    }

    /// <summary>The cat being gathered for, after dropping a gathering that has expired.</summary>
    public bool TryGetWithInvalidate(GameDate today, out CatType cat)
    {
        if (IsExpired(today)) Clear();
        return Any(out cat);
    }

    public void EndIfOwned(CatRepo cats)
    {
        if (cats.Has(Cat)) Clear();
    }

    public void Clear() => (Cat, TokenAmount, ExpireDateExc) = (CatUtils.NoCat, 0, default);
}
