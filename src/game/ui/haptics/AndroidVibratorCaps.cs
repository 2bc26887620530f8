namespace Lanternloft.UI;

/// <summary>The system's own numbers for the pieces that a vibration is composed of.</summary>
enum HapticPrimitive : byte { Click = 1, Thud, Spin, QuickRise, SlowRise, QuickFall, Tick, LowTick }

/// <summary>The system's own numbers for its ready-made vibrations.</summary>
enum HapticEffect : byte { Click = 0, DoubleClick = 1, Tick = 2, HeavyClick = 5, TextureTick = 21 }

/// <summary>What a device's motor can do.</summary>
/// <param name="Primitives">A bit for each <see cref="HapticPrimitive"/>.</param>
/// <param name="Effects">A bit for each <see cref="HapticEffect"/>.</param>
readonly record struct AndroidVibratorCaps(int Sdk, bool HasVibrator, bool HasAmplitudeControl, int Primitives, int Effects)
{
    /// <summary>Reads what <see cref="IHaptics.Capabilities"/> answers.</summary>
    public static bool TryFromWire(int[]? wire, out AndroidVibratorCaps caps)
    {
        caps = default;
        if (wire is not [int sdk, int flags, int primitives, int effects, ..]) return false;

        caps = new(sdk, HasVibrator: (flags & 1) != 0, HasAmplitudeControl: (flags & 2) != 0, primitives, effects);
        return true;
    }

    public bool Supports(HapticPrimitive primitive) => (Primitives >> (int)primitive & 1) != 0;

    public bool Supports(HapticEffect effect) => (Effects >> (int)effect & 1) != 0;

    public override string ToString() =>
        $"sdk={Sdk} vibrator={HasVibrator} amplitude={HasAmplitudeControl} primitives=0x{Primitives:X} effects=0x{Effects:X}";
}
