using Lanternloft.GameRules;

namespace Lanternloft.State;

public enum IAPTransactionId : uint;

/// <summary>One completed purchase.</summary>
/// <param name="Processed">Whether its contents were granted.</param>
public readonly record struct IAPModel(IAPProductType ProductType, IAPTransactionId TransactionId, bool Processed = true)
{
    public override string ToString() => $"[{ProductType}, {TransactionId}, {Processed}]";
}
