namespace Lanternloft.State;

public enum SaveWrite : byte { Landed, Failed, DiskFull }
