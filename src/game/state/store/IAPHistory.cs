using System.Collections;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>A player's purchases. The save keeps what they granted, and <see cref="IAPHistoryFile"/> this list.</summary>
public sealed class IAPHistory(params IEnumerable<IAPModel> purchases) : IEnumerable<IAPModel>
{
    readonly List<IAPModel> _list = [.. purchases];

    internal Action? Changed { get; set; }

    /// <summary>Is told of purchases just before they are paid out.</summary>
    internal Action<IReadOnlyList<IAPModel>>? Granting { get; set; }

    public int Count => _list.Count;

    public bool HasProgressBeyond(IAPHistory other) => Count > other.Count;

    public bool Contains(IAPTransactionId id) => _list.Exists(purchase => purchase.TransactionId == id);
    public bool Any(IAPProductType product) => _list.Exists(purchase => purchase.ProductType == product);
    public bool None(IAPProductType product) => !Any(product);

    public void Add(IAPModel model)
    {
        if (Contains(model.TransactionId))
            throw new InvalidOperationException($"이미 동일한 TransactionId의 IAP가 존재합니다: {model.TransactionId}");
        _list.Add(model);
        Changed?.Invoke();
    }

    public void Clear()
    {
        _list.Clear();
        Changed?.Invoke();
    }

    public void DebugRecordPurchase(IAPProductType productType)
    {
        if (None(productType)) Add(new(productType, (IAPTransactionId)~(uint)productType));
    }

    public void DebugRecordPurchase(CatType catType)
    {
        if (catType.IsPremium()) DebugRecordPurchase(IAPProductUtils.GetPremiumCatProductType(catType));
    }

    public IEnumerator<IAPModel> GetEnumerator() => _list.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
