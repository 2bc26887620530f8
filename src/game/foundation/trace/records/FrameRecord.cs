namespace Lanternloft.Foundation;

/// <param name="T">Unscaled time, in seconds.</param>
/// <param name="Dt">The frame's unscaled length, in milliseconds.</param>
/// <param name="Resume">The game came back from a pause, which explains a long frame.</param>
public readonly record struct FrameRecord(int Frame, double T, float Dt, bool Resume, FrameWork Work);

/// <param name="UpdateMs">From the frame's start to the end of its late updates.</param>
public record struct FrameWork(float UpdateMs, int Spawns, float SpawnMs, int Loads, float LoadMs, int SlowLoads);
