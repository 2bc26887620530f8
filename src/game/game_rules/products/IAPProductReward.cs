namespace Lanternloft.GameRules;

/// <summary>What a product grants. The bonus pencils are only shown apart; they are pencils like the others.</summary>
public readonly record struct IAPProductReward(
    Pencil Pencil = default, Pencil BonusPencil = default, Gold Gold = default,
    int InfinitePencilDays = 0, FlagKey Flags = default)
{
    public Pencil TotalPencil => Pencil + BonusPencil;
}
