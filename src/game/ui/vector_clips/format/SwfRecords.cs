using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Lanternloft.UI;

// The records of a clip's frame data, exactly as they lie in its bytes.

public enum SwfFrameId : ushort { Invalid = ushort.MaxValue }

/// <summary>The hash of a sequence's name. Clips do not keep the names.</summary>
public readonly record struct SwfSequenceId(uint Value)
{
    /// <param name="name">Or the id itself, written like 0xBD257A52.</param>
    public static SwfSequenceId Of(string name) =>
        new(name is ['0', 'x', .. var digits] && uint.TryParse(digits, NumberStyles.HexNumber, null, out uint id)
            ? id
            : NameHash.Of(name));

    public override string ToString() => Value.ToString();
}

[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly record struct SwfClipHeader(
    uint FramesOffset, uint DrawRefsOffset, uint DrawsOffset, uint SequencesOffset, uint SequenceFramesOffset,
    ushort FrameCount, ushort SequenceCount, ushort DrawCount);

/// <summary>
/// The draw counts of a frame's leading groups, up to the first zero. With all three, the draw after the first group is a mask,
/// and the rest of the counted draws are seen through it.
/// </summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly record struct SwfBatches(byte First, byte Second, byte Third)
{
    public bool IsMasked => First > 0 && Second > 0 && Third > 0;

    public int Total => First + Second + Third;

    /// <summary>Whether a group ends once that many draws are done.</summary>
    public bool EndsGroupAt(int draws) =>
        draws == First || (First > 0 && draws == (IsMasked ? Total : First + Second));
}

/// <param name="DrawStart">Where its draws begin in the table of draw references.</param>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly record struct SwfFrame(ushort DrawStart, byte DrawCount, SwfBatches Batches = default);

/// <summary>A transform in fixed point. Its scales are tiny, since shapes are drawn in far finer units than the clip's.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly record struct SwfMatrix(short TX, short TY, short R0, short R1, short SX, short SY)
{
    internal const float PlaceSteps = 1 << 12;
    const float SkewSteps = 1 << 20, ScaleSteps = 1 << 18;

    /// <exception cref="OverflowException">It moves, turns or scales too far for 16 bits.</exception>
    public static SwfMatrix From(in Matrix3x2 m) => new(
        Fix(m.M31 * PlaceSteps), Fix(m.M32 * PlaceSteps), Fix(m.M12 * SkewSteps), Fix(m.M21 * SkewSteps),
        Fix(m.M11 * ScaleSteps), Fix(m.M22 * ScaleSteps));

    public Matrix3x2 ToMatrix() =>
        new(SX / ScaleSteps, R0 / SkewSteps, R1 / SkewSteps, SY / ScaleSteps, TX / PlaceSteps, TY / PlaceSteps);

    internal static short Fix(float steps) => checked((short)MathF.Round(steps));
}

/// <param name="MeshIndex">The part of the clip's catalogue mesh that it shows.</param>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly record struct SwfDraw(SwfMatrix Matrix, byte MeshIndex, byte Alpha = byte.MaxValue);

[StructLayout(LayoutKind.Explicit, Size = 20)]
public readonly struct SwfSequence
{
    [FieldOffset(0)] public readonly SwfSequenceId Id;
    [FieldOffset(4)] public readonly ushort FrameStart;
    [FieldOffset(6)] public readonly ushort FrameCount;
    [FieldOffset(8)] readonly byte _masked;
    [FieldOffset(12)] readonly short _minX;
    [FieldOffset(14)] readonly short _minY;
    [FieldOffset(16)] readonly short _maxX;
    [FieldOffset(18)] readonly short _maxY;

    public SwfSequence(SwfSequenceId id, ushort frameStart, ushort frameCount, RectF bounds, bool masked = false)
    {
        this = default;
        (Id, FrameStart, FrameCount, _masked) = (id, frameStart, frameCount, Unsafe.BitCast<bool, byte>(masked));
        (_minX, _minY, _maxX, _maxY) = (Fix(bounds.X), Fix(bounds.Y), Fix(bounds.XMax), Fix(bounds.YMax));

        static short Fix(float units) => SwfMatrix.Fix(units * SwfMatrix.PlaceSteps);
    }

    public bool Masked => _masked != 0;

    /// <summary>True of the default, which stands for no sequence.</summary>
    public bool IsInvalid => FrameCount == 0;

    /// <summary>Around all its frames, in clip units.</summary>
    public Box3 Bounds =>
        new(new Vector3(_minX, _minY, 0) / SwfMatrix.PlaceSteps, new Vector3(_maxX, _maxY, 0) / SwfMatrix.PlaceSteps);
}
