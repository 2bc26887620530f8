using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>When a cat can move in, and for how much.</summary>
public readonly record struct CatUnlockInfo
{
    readonly byte _price;

    /// <param name="price">In gold; 0 is free.</param>
    public CatUnlockInfo(CatType catType, MainMissionIndex missionToCompleteForUnlock, byte price) =>
        (CatType, MissionToCompleteForUnlock, _price) = (catType, missionToCompleteForUnlock, price);

    public CatType CatType { get; }

    /// <summary><see cref="MainMissionIndex.None"/> for the first cat and the premium cats.</summary>
    public MainMissionIndex MissionToCompleteForUnlock { get; }

    public Gold? Price => TryGetPrice(out Gold price) ? price : null;

    public bool TryGetPrice(out Gold price)
    {
        price = new(_price);
        return price.N0;
    }
}

/// <summary>The regular cats in the order in which they move in, then the premium cats.</summary>
public sealed class CatUnlockTable(IEnumerable<CatUnlockInfo> rows) : RowTable<CatUnlockInfo>(rows)
{
    public CatUnlockInfo Get(CatType cat) => Find(cat, row => row.CatType);

    public MainMissionIndex GetMissionToCompleteForUnlock(CatType cat) => Get(cat).MissionToCompleteForUnlock;
    public Gold? GetCatUnlockingPrice(CatType cat) => Get(cat).Price;
    public bool TryGetCatUnlockingPrice(CatType cat, out Gold price) => Get(cat).TryGetPrice(out price);

    public bool TryGetNextCatToUnlock(CatMask owningCats, out CatType next) =>
        TryGetNextCatToUnlock(owningCats, out next, out _, out _);

    /// <summary>False once every regular cat lives in the tower.</summary>
    public bool TryGetNextCatToUnlock(
        CatMask owningCats, out CatType next, out MainMissionIndex missionToCompleteForUnlock, out Gold? price)
    {
        (next, missionToCompleteForUnlock, price) = (default, default, null);
        if (owningCats.Contains(CatUtils.RegularMask)) return false;

        foreach (CatUnlockInfo row in Data)
        {
            if (owningCats[row.CatType]) continue;

            (next, missionToCompleteForUnlock, price) = (row.CatType, row.MissionToCompleteForUnlock, row.Price);
            return true;
        }
        L.E("User has not unlocked all cats, but there is no cat to unlock.");
        return false;
    }
}
