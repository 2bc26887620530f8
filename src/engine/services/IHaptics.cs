namespace Lanternloft.Engine;

/// <summary>The vibration motor. Effects are defined once and then played by their type.</summary>
public interface IHaptics
{
    void Start();

    /// <summary>What the motor can do, or null when there is none.</summary>
    int[]? Capabilities();

    void Define(int type, int tier, int rank, int lengthMs, int gapMs, int[] ints, float[] floats);

    void Play(int type);
}
