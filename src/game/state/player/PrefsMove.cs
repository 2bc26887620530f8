namespace Lanternloft.State;

/// <summary>Whether values that saves before version 24 left to the preferences still have to move into the save.</summary>
public enum PrefsMove : byte { Settled, Owed, Taken }
