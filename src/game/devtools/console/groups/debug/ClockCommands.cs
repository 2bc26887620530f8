using System.Globalization;
using Lanternloft.State;

namespace Lanternloft.Devtools;

/// <summary>Shifts the whole game in time. The override is read at launch.</summary>
public sealed class ClockCommands(GamePref gamePref)
{
    static readonly TimeSpan _overrideLimit = TimeSpan.FromDays(3650);

    [Dizir("Time", "Local Time (Chrono)")]
    public string Time_LocalTime_Chrono() => Chrono.LocalNow().ToString(CultureInfo.InvariantCulture);

    [Dizir("Time", "Local Time (Device)")]
    public string Time_LocalTime_DateTime() => Chrono.SystemLocalNow().ToString(CultureInfo.InvariantCulture);

    /// <param name="by">Added to the override that there is.</param>
    [Dizir("Time", "Override +1d", Relaunch = true)]
    public string Time_Override(string by = "+1d") => SpanText.TryParse(by, out TimeSpan span)
        ? MoveClock(span)
        : throw new DizirArgsException($"'{by}' is no span: +/- then weeks, days, hours, minutes, seconds, as +1d6h or -30m");

    [Dizir("Time", "Override Reset", Relaunch = true)]
    public string Time_OverrideReset() => MoveClock(-gamePref.ClockOverride);

    string MoveClock(TimeSpan span)
    {
        TimeSpan moved = gamePref.ClockOverride + span;
        if (moved.Duration() > _overrideLimit)
        {
            throw new DizirRefusal(
                $"{SpanText.Format(moved)} is past the {_overrideLimit.Days} days an override may move the clock");
        }

        gamePref.ClockOverride = moved;
        gamePref.Save();
        return moved == TimeSpan.Zero ? "Clock back to the device's" : string.Create(CultureInfo.InvariantCulture,
            $"Clock overridden: {SpanText.Format(moved)}, the game's time {Chrono.SystemLocalNow() + moved:yyyy-MM-dd HH:mm}");
    }
}
