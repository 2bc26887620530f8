namespace Lanternloft.Services;

/// <summary>Whether this device is a tester's. Features that are still in the making show only on those.</summary>
public static class CandyCheck
{
    const string Key = "iBu6BPqVdI";

    /// <summary>In order: not enrolled, enrolling, waiting for approval, asking for it, approved.</summary>
    public enum State { State0, State1, State2, State3, State4 }

    public static bool IsApproved() => GetCachedState() == State.State4;

    public static State GetCachedState() => (State)Pref.Instance.Get(Key, 0);
    public static void SetCachedState(State state) => Pref.Instance.Set(Key, (int)state);
}
