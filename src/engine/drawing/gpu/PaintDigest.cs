using System.IO.Hashing;
using System.Runtime.InteropServices;

namespace Lanternloft.Engine;

/// <summary>
/// Tells whether painting gives the same picture as the last time, by a hash of what it tells the graphics card. Whatever
/// decides about a pixel and is no upload must be noted here.
/// </summary>
static class PaintDigest
{
    static readonly XxHash3 _notes = new();

    static (ulong Notes, long Uploads, long OtherTargets) _last;
    static long _otherTargets;

    /// <summary>Everything is set up and noted, but nothing is cleared or drawn.</summary>
    public static bool IsRehearsal { get; private set; }

    /// <summary>Runs the painting of the frame, and tells whether it differed from the one before.</summary>
    public static bool Differs(Action paint, bool rehearse)
    {
        _notes.Reset();
        IsRehearsal = rehearse;
        try
        {
            paint();
        }
        finally
        {
            IsRehearsal = false;
        }

        var before = _last;
        _last = (_notes.GetCurrentHashAsUInt64(), DrawCounts.Total.UploadedBytes, _otherTargets);
        return _last != before;
    }

    public static void Note<T>(params ReadOnlySpan<T> values) where T : unmanaged => _notes.Append(MemoryMarshal.AsBytes(values));

    /// <summary>Any other texture that is drawn into, at whatever moment, may show in the picture.</summary>
    public static void NoteTarget(RenderTexture target)
    {
        if (!FramePainter.IsFrame(target)) _otherTargets++;
    }
}
