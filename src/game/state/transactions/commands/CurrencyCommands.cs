using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>All of it counts as earned, even what a full wallet cannot take.</summary>
public sealed record GoldPlusCommand(Gold Amount) : Command(CommandType.GoldPlus, Amount.Val)
{
    internal override void Apply(UserState user)
    {
        user.Data.Wallet.PlusGold(Amount);
        user.Data.Statistics.CountGold(Amount);
    }
}

public sealed record GoldMinusCommand(Gold Amount) : Command(CommandType.GoldMinus, Amount.Val)
{
    internal override void Apply(UserState user) => user.Data.Wallet.MinusGold(Amount);
}

public sealed record GemPlusCommand(Gem Amount) : Command(CommandType.GemPlus, Amount.Val)
{
    internal override void Apply(UserState user) => user.Data.Wallet.PlusGem(Amount);
}

public sealed record GemMinusCommand(Gem Amount) : Command(CommandType.GemMinus, Amount.Val)
{
    internal override void Apply(UserState user) => user.Data.Wallet.MinusGem(Amount);
}

public sealed record HintItemPlusCommand(ushort Amount) : Command(CommandType.HintItemPlus, Amount)
{
    internal override void Apply(UserState user) => user.Data.Wallet.PlusHintItem(Amount);
}

public sealed record HintItemUseCommand() : Command(CommandType.HintItemUse)
{
    internal override void Apply(UserState user) => user.Data.Wallet.MinusHintItem(GameConfig.Hint_Cost);
}

public sealed record PencilPlusCommand(Pencil Amount) : Command(CommandType.PencilPlus, Amount.Value)
{
    internal override void Apply(UserState user) => user.Data.PencilState.Add(Amount);
}

public sealed record PencilSpendCommand(Pencil Amount, StandardTime Time)
    : Command(CommandType.PencilSpend, Amount.Value, (int)Time.Val)
{
    internal override void Apply(UserState user) => user.Data.PencilState.Spend(Amount, Time);
}

public sealed record RainbowPencilPlusCommand(RainbowPencil Amount) : Command(CommandType.RainbowPencilPlus, Amount.Val)
{
    internal override void Apply(UserState user) => user.Data.Ascension.PlusRainbowPencil(Amount);
}

public sealed record RainbowPencilSpendCommand(RainbowPencil Amount) : Command(CommandType.RainbowPencilSpend, Amount.Val)
{
    internal override void Apply(UserState user) => user.Data.Ascension.MinusRainbowPencil(Amount);
}
