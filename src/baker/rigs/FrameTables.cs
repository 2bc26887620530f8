using Lanternloft.UI;

namespace Lanternloft.Baker;

/// <summary>Collects a clip's frame data. Draws and frames that come again are stored once.</summary>
sealed class FrameTables
{
    readonly OrderedDictionary<SwfDraw, ushort> _draws = [];
    readonly OrderedDictionary<string, SwfFrame> _frames = [];
    readonly List<ushort> _drawRefs = [];
    readonly List<SwfSequence> _sequences = [];
    readonly List<SwfFrameId> _sequenceFrames = [];

    /// <exception cref="OverflowException">A table has outgrown its 16 bits.</exception>
    public void AddSequence(SwfSequenceId id, IReadOnlyList<SwfDraw[]> frames, RectF bounds)
    {
        _sequences.Add(new(id, checked((ushort)_sequenceFrames.Count), checked((ushort)frames.Count), bounds));
        _sequenceFrames.AddRange(frames.Select(AddFrame));
    }

    public byte[] Pack() =>
        SwfClipView.Pack([.. _frames.Values], [.. _drawRefs], [.. _draws.Keys], [.. _sequences], [.. _sequenceFrames]);

    SwfFrameId AddFrame(SwfDraw[] draws)
    {
        ushort[] references = Array.ConvertAll(draws, AddDraw);
        var frame = new SwfFrame(checked((ushort)_drawRefs.Count), checked((byte)draws.Length));
        if (_frames.TryAdd(string.Join(' ', references), frame, out int index)) _drawRefs.AddRange(references);
        return (SwfFrameId)index;
    }

    ushort AddDraw(SwfDraw draw)
    {
        _draws.TryAdd(draw, checked((ushort)_draws.Count));
        return _draws[draw];
    }
}
