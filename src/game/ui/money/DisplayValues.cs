using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.UI;

/// <summary>
/// What the counters show. They start at the stored amounts and follow all spending by themselves, but count up only when
/// they are told to: whoever books a reward must also present it.
/// </summary>
public sealed class DisplayValues
{
    readonly PencilState _pencilState;

    public DisplayValues(
        Wallet wallet, PencilState pencilState, AscensionState ascension, OrgelEventModel orgelEvent, LanternWorldModel world,
        TransactionNotifier notifier)
    {
        _pencilState = pencilState;
        Gold = new(wallet.Gold.Val, CurrencyMath.Cap);
        Gem = new(wallet.Gem.Val, CurrencyMath.Cap);
        Pencil = new(pencilState.Pencil.Value, CurrencyMath.Cap);
        RainbowPencil = new(ascension.RainbowPencil.Val, CurrencyMath.Cap);
        StarCandy = new(world.StarCandy.Val, CurrencyMath.Cap);
        Filbert = new(orgelEvent.Filbert.Value, int.MaxValue);
        PencilInfinite = pencilState.IsInfinite();
        FollowSpending(notifier);
    }

    public event Action<bool>? OnPencilInfiniteChanged;

    public DisplayValue Gold { get; }
    public DisplayValue Gem { get; }
    public DisplayValue Pencil { get; }
    public DisplayValue RainbowPencil { get; }
    public DisplayValue StarCandy { get; }
    public DisplayValue Filbert { get; }

    public bool PencilInfinite { get; private set; }

    public DisplayValue this[CurrencyType currencyType] => currencyType switch
    {
        CurrencyType.Gold => Gold,
        CurrencyType.Gem => Gem,
        CurrencyType.Pencil => Pencil,
        CurrencyType.RainbowPencil => RainbowPencil,
        CurrencyType.StarCandy => StarCandy,
        _ => throw new ArgumentOutOfRangeException(nameof(currencyType)),
    };

    public void PlusGold(Gold amount) => Gold.TweenBy(amount.Val);
    public void PlusGem(Gem amount) => Gem.TweenBy(amount.Val);
    public void PlusPencil(Pencil amount) => Pencil.TweenBy(amount.Value);
    public void PlusStarCandy(StarCandy amount) => StarCandy.TweenBy(amount.Val);
    public void MinusStarCandy(StarCandy amount) => StarCandy.TweenBy(-amount.Val);

    public void SetPencilInfinite(bool isInfinite)
    {
        if (isInfinite == PencilInfinite) return;

        PencilInfinite = isInfinite;
        OnPencilInfiniteChanged?.Invoke(isInfinite);
    }

    /// <summary>For the moment when infinite pencils arrive on the counter, with the refill that comes with them.</summary>
    public void LandInfinitePencil()
    {
        Pencil.Set(_pencilState.Pencil.Value);
        SetPencilInfinite(true);
    }

    void FollowSpending(TransactionNotifier notifier)
    {
        Follow<GoldMinusCommand>(CommandType.GoldMinus, Gold, spend => spend.Amount.Val);
        Follow<GemMinusCommand>(CommandType.GemMinus, Gem, spend => spend.Amount.Val);
        Follow<PencilSpendCommand>(CommandType.PencilSpend, Pencil, spend => _pencilState.IsInfinite() ? 0 : spend.Amount.Value);
        Follow<RainbowPencilSpendCommand>(CommandType.RainbowPencilSpend, RainbowPencil, spend => spend.Amount.Val);
        notifier.SubscribeTransaction(this, TransactionType.OrgelFilbertMinus, Filbert.Dec);

        void Follow<T>(CommandType type, DisplayValue counter, Func<T, int> spent) where T : Command =>
            notifier.SubscribeCommand(this, type, command => counter.TweenBy(-spent((T)command)));
    }
}
