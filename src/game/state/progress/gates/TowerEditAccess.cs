using Lanternloft.Services;

namespace Lanternloft.State;

/// <summary>Reordering the rooms is only for testers, who can switch it off.</summary>
public static class TowerEditAccess
{
    const string SwitchKey = "TowerEditCandyOn";

    public static bool IsOn => CandyCheck.IsApproved() && CandyOn;
    public static bool CandyOn => Pref.Instance.Get(SwitchKey, 1) == 1;

    public static void SetCandyOn(bool on) => Pref.Instance.Set(SwitchKey, on.Binary());
}
