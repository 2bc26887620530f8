using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests.HUD;

/// <summary>What time does to pencils, to their counters, and to the count of days.</summary>
[Collection(typeof(SharedState))]
public sealed class DaemonTests : IDisposable
{
    const CurrencyType Pencils = CurrencyType.Pencil;

    readonly MoneyStage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Pencils_come_back_with_time_but_not_while_the_refill_is_paused()
    {
        _stage.Hud.Declare(MoneyReadouts.Pencil);
        Assert.Equal("18", _stage.Reads(Pencils));
        _stage.Spend(Pencils, 15);
        AssertAfter(0, "3/8 15:00");
        AssertAfter(901, "4/8 14:59");

        using (_stage.Get<PencilUpdateFlag>().Pause()) AssertAfter(1800, "4/8 00:00");
        AssertAfter(0, "6/8 14:59");

        SceneObject brief = _stage.OpenPanel(new PanelHud(PencilView: PencilWidgetViewMode.Brief));
        AssertAfter(0, "6/8");
        brief.ExitNearest();
        AssertAfter(0, "6/8 14:59");
        AssertAfter(9000, "8");
    }

    [Theory]
    [InlineData(8, 0, "10:00", "10:00")]
    [InlineData(9, 1, "9 10:00", "1 10:00")]
    public void Infinite_pencils_show_their_time_and_what_is_put_by_until_they_end(
        int plain, int rainbow, string reads, string rainbowReads)
    {
        _stage.Hud.Declare(MoneyReadouts.Pencil | MoneyReadouts.RainbowPencil);
        _stage.Player.PencilState.Pencil = new(plain);
        _stage.Get<DisplayValues>().RainbowPencil.Set(rainbow);
        StartInfinite(Second._10M);

        AssertAfter(0, reads);
        Assert.Equal(rainbowReads, _stage.Reads(CurrencyType.RainbowPencil));
        AssertAfter(600, $"{plain}");
        Assert.Equal($"{rainbow}", _stage.Reads(CurrencyType.RainbowPencil));
    }

    [Fact]
    public void Infinite_pencils_that_end_while_their_look_fades_in_leave_the_plain_one()
    {
        _stage.Hud.Declare(MoneyReadouts.Pencil);
        StartInfinite(Second._1S);
        _stage.Step(5);
        _stage.MoveClock(2);
        _stage.Get<PencilUpdateDaemon>().RefillStep();

        AssertAfter(0, "18");
        Assert.Equal(1, _stage.Widget(Pencils).GetDown<PencilWidget_Normal>()!.Group.Alpha);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(5, 1)]
    [InlineData(-3, 0)]
    public void Coming_back_on_a_later_day_counts_one_day(int daysLater, int counted)
    {
        DateChangeUpdateDaemon daemon = BeginDays(out int before);
        GameDate last = GameDate.Today();

        _stage.MoveClock(daysLater * Second._1D.Val);
        daemon.OnAppFocus(true);
        daemon.OnAppFocus(true);
        _stage.Step(3);

        Assert.Equal(before + counted, _stage.Player.Statistics.PlayDays);
        Assert.Equal(GameDate.Later(last, GameDate.Today()), _stage.Player.Statistics.LastPlayDate);
    }

    [Fact]
    public void Midnight_is_booked_once_and_not_inside_another_transaction()
    {
        DateChangeUpdateDaemon daemon = BeginDays(out int before);
        GameDate tomorrow = GameDate.Today().Tomorrow();
        daemon.OnAppFocus(true);
        daemon.OnAppFocus(true);

        _stage.Transactor.Begin(TransactionType.DebugMoneyPlus);
        _stage.MoveClock((tomorrow.ToLocal() - Chrono.LocalNow()).TotalSeconds);
        _stage.Pass(1);
        Assert.Equal(before, _stage.Player.Statistics.PlayDays);

        _stage.Transactor.Abort();
        _stage.Pass(1);
        Assert.Equal(tomorrow, _stage.Player.Statistics.LastPlayDate);
        Assert.Equal(before + 1, _stage.Player.Statistics.PlayDays);
    }

    DateChangeUpdateDaemon BeginDays(out int playDays)
    {
        var daemon = _stage.Scopes.Home.Instantiate<DateChangeUpdateDaemon>();
        daemon.Begin();
        _stage.Pass(1.1);
        playDays = _stage.Player.Statistics.PlayDays;
        return daemon;
    }

    void StartInfinite(Second lasts)
    {
        _stage.Player.PencilState.StartInfiniteWithRefill(Chrono.Now() + lasts);
        _stage.Get<DisplayValues>().LandInfinitePencil();
    }

    void AssertAfter(int clockSeconds, string reads)
    {
        _stage.MoveClock(clockSeconds);
        _stage.Pass(2);
        Assert.Equal(reads, _stage.Reads(Pencils));
    }
}
