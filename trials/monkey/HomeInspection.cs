using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Trials;

/// <summary>What must hold whenever a player rests at home.</summary>
static class HomeInspection
{
    public static IEnumerable<string> FindFaults(DiContainer home)
    {
        foreach (Hold hold in TakenHolds.All) yield return $"Still held: {hold}.";
        foreach (Node veil in Scenes.Find<UICanvas>()!.TransitionRoot)
            if (veil.SceneObject.ActiveSelf) yield return $"The veil {veil.Name} is still down.";

        var player = home.Resolve<UserData>();
        var shown = home.Resolve<DisplayValues>();
        foreach (CurrencyType currency in Enum.GetValues<CurrencyType>())
        {
            if (StoredAmount(player, currency) is not { } stored) continue;
            if (shown[currency].Value is var count && count != stored)
                yield return $"{currency} counts {count}, but {stored} are stored.";
            if (ReadCounter(currency) is { } text && !text.Contains($"{stored}") && !IsEndless(player, currency))
                yield return $"The counter of {currency} reads {text}, but {stored} are stored.";
        }
    }

    static int? StoredAmount(UserData player, CurrencyType currency) => currency switch
    {
        CurrencyType.Gold => player.Wallet.Gold.Val,
        CurrencyType.Gem => player.Wallet.Gem.Val,
        CurrencyType.Pencil => player.PencilState.Pencil.Value,
        CurrencyType.RainbowPencil => player.Ascension.RainbowPencil.Val,
        _ => null,
    };

    static bool IsEndless(UserData player, CurrencyType currency) =>
        currency == CurrencyType.Pencil && player.PencilState.IsInfinite();

    /// <returns>Null while the counter is not on the screen.</returns>
    static string? ReadCounter(CurrencyType currency)
    {
        List<MoneyWidgetSlot> counters = [];
        Scenes.FindAll(counters);
        if (counters.Find(counter => counter.Currency == currency && counter is { IsActive: true, Up: true }) is not { } shown)
            return null;

        List<LText> labels = [];
        shown.Widget!.SceneObject.GetAllDown(labels, Search.ActiveAndEnabled);
        return string.Join(", ", labels.Select(static label => label.ShownText));
    }
}
