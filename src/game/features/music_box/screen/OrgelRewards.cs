using Lanternloft.Awards;
using Lanternloft.GameRules;
using Lanternloft.HUD;

namespace Lanternloft.Features;

/// <summary>Lets what the music box has paid fly to its counters, which show in place of the widget bar meanwhile.</summary>
public sealed class OrgelRewards(MoneyEarnFx earnFx)
{
    const float FlightDelaySeconds = 0.2f, GemLeadSeconds = 0.3f, LingerSeconds = 0.4f;

    public async Task PlayEarnPencilAsync(Component screen, OrgelWidgetBar bar, Vector2 from)
    {
        using IDisposable _ = Hud.DeclareOn(screen, MoneyReadouts.Pencil);
        try
        {
            await earnFx.EarnAsync(GameConfig.Orgel_OrnamentReward_Pencil, from, FlightDelaySeconds);
            await Wait.Seconds(LingerSeconds);
        }
        finally
        {
            if (!bar.IsDestroyed) bar.Show();
        }
    }

    public async Task PlayEarnAsync(Component screen, OrgelWidgetBar bar, Vector2 from, Gold gold, Gem? gems)
    {
        bar.Hide();
        using IDisposable _ = Hud.DeclareOn(screen, MoneyReadouts.Gold | (gems is null ? MoneyReadouts.None : MoneyReadouts.Gem));
        try
        {
            Task gemFlight = Task.CompletedTask;
            if (gems is { } amount)
            {
                gemFlight = earnFx.EarnAsync(amount, from, FlightDelaySeconds);
                await Wait.Seconds(GemLeadSeconds);
            }
            await earnFx.EarnAsync(gold, from, FlightDelaySeconds);
            await gemFlight;
            await Wait.Seconds(LingerSeconds);
        }
        finally
        {
            if (!bar.IsDestroyed) bar.Show();
        }
    }
}
