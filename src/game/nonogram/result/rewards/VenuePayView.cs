using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Nonogram;

/// <summary>What the first win of a venue's picture has paid.</summary>
public sealed record VenuePay(VenueCoin Coins, StarCandy StarCandy);

/// <summary>Shows it on the result. Any other result hides this.</summary>
public sealed class VenuePayView : Component
{
    [TemplateField] LText _coins = null!, _starCandy = null!;

    public void FillContent(VenuePay? pay)
    {
        this.SetGOActive(pay is not null);
        if (pay is null) return;

        _coins.SetLiteral($"+{pay.Coins}");
        _starCandy.SetLiteral($"+{pay.StarCandy}");
    }
}
