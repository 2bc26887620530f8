using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Services;

/// <summary>The world map is only for testers who switch it on.</summary>
public static class LanternWorldAccess
{
    const string SwitchKey = "LanternWorldCandyOn";
    public const TowerLevel OpeningLevel = (TowerLevel)20;

    public static bool IsOn => CandyCheck.IsApproved() && CandyOn;
    public static bool CandyOn => Pref.Instance.Get(SwitchKey, 0) == 1;

    public static void SetCandyOn(bool on) => Pref.Instance.Set(SwitchKey, on.Binary());

    public static bool TestUnlockHurdle(UserData user) => user.TowerLevel >= (byte)OpeningLevel;
    public static bool IsOpen(UserData user) => IsOn && TestUnlockHurdle(user);
    public static bool IsOpenQuietly(UserData user) => IsOpen(user);
}

/// <summary>Reordering the rooms is only for testers, who can switch it off.</summary>
public static class TowerEditAccess
{
    const string SwitchKey = "TowerEditCandyOn";

    public static bool IsOn => CandyCheck.IsApproved() && CandyOn;
    public static bool CandyOn => Pref.Instance.Get(SwitchKey, 1) == 1;

    public static void SetCandyOn(bool on) => Pref.Instance.Set(SwitchKey, on.Binary());
}
