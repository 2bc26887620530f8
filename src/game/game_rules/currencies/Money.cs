namespace Lanternloft.GameRules;

public enum CurrencyType : byte { Gold, Gem, Pencil, RainbowPencil, StarCandy }

/// <summary>An amount together with its kind, for prices and rewards that can be of several kinds.</summary>
public readonly record struct Money(CurrencyType CurrencyType, int Amount)
{
    public Money(Gold value) : this(CurrencyType.Gold, value.Val) { }
    public Money(Pencil value) : this(CurrencyType.Pencil, value.Value) { }
    public Money(RainbowPencil value) : this(CurrencyType.RainbowPencil, value.Val) { }

    public static implicit operator Money(Gold value) => new(value);
    public static implicit operator Money(Pencil value) => new(value);
    public static implicit operator Money(RainbowPencil value) => new(value);

    public bool IsRainbowPencil(out RainbowPencil value)
    {
        bool isRainbow = CurrencyType == CurrencyType.RainbowPencil;
        value = new(isRainbow ? Amount : 0);
        return isRainbow;
    }

    public override string ToString() => Amount.ToString();
}
