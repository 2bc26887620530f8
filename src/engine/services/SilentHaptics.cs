namespace Lanternloft.Engine;

/// <summary>A desktop has no motor; this only counts what it was asked for.</summary>
public sealed class SilentHaptics : IHaptics
{
    public bool IsStarted { get; private set; }

    public int DefinedCount { get; private set; }

    public int PlayedCount { get; private set; }

    public void Start() => IsStarted = true;

    public int[]? Capabilities() => null;

    public void Define(int type, int tier, int rank, int lengthMs, int gapMs, int[] ints, float[] floats) => DefinedCount++;

    public void Play(int type) => PlayedCount++;
}
