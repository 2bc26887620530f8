namespace Lanternloft.Engine;

/// <summary>
/// Where the channels of a vertex lie. Within a stream they follow each other in the order given, without gaps.
/// </summary>
public sealed class VertexLayout
{
    public const int MostStreams = 3;

    static readonly VertexChannel[] _standardChannels =
    [
        new(VertexAttribute.Position, VertexFormat.Float32, 3, Stream: 0),
        new(VertexAttribute.Uv0, VertexFormat.Float32, 2, Stream: 1),
        new(VertexAttribute.Color, VertexFormat.UNorm8, 4, Stream: 2),
    ];

    static readonly List<VertexLayout> _known = [];

    readonly VertexChannel[] _channels;
    readonly int[] _strides = new int[MostStreams];
    readonly (VertexChannel Channel, int Offset)?[] _places = new (VertexChannel, int)?[(int)VertexAttribute.Uv2 + 1];

    VertexLayout(VertexChannel[] channels)
    {
        _channels = channels;
        foreach (VertexChannel channel in channels)
        {
            if (channel is not { Attribute: <= VertexAttribute.Uv2, Dimension: >= 1 and <= 4, Stream: >= 0 and < MostStreams })
                throw new ArgumentException($"A vertex cannot have the channel {channel}.");
            if (Find(channel.Attribute) is not null)
                throw new ArgumentException($"A vertex cannot have {channel.Attribute} twice.");

            _places[(int)channel.Attribute] = (channel, _strides[channel.Stream]);
            _strides[channel.Stream] += channel.Size;
        }
        if (Find(VertexAttribute.Position) is not { Channel: { Format: VertexFormat.Float32, Dimension: 3 } })
            throw new ArgumentException("A vertex needs a position of three 32-bit floats.");

        IsPlain = channels.All(channel => _standardChannels.Any(plain => plain == channel with { Stream = plain.Stream }));
    }

    /// <summary>
    /// Positions (<see cref="Vector3"/>), uvs (<see cref="Vector2"/>) and colours (<see cref="Color32"/>) in streams 0, 1, 2.
    /// </summary>
    public static VertexLayout Standard { get; } = Of(_standardChannels);

    public ReadOnlySpan<VertexChannel> Channels => _channels;

    /// <summary>Whether it has only channels of the standard layout, however arranged. Only such meshes are batched.</summary>
    internal bool IsPlain { get; }

    /// <summary>The same channels always give the same object.</summary>
    public static VertexLayout Of(params ReadOnlySpan<VertexChannel> channels)
    {
        lock (_known)
        {
            foreach (VertexLayout known in _known)
                if (channels.SequenceEqual(known._channels)) return known;

            _known.Add(new(channels.ToArray()));
            return _known[^1];
        }
    }

    /// <summary>The bytes of one vertex in a stream; 0 for a stream that is not used.</summary>
    public int StrideOf(int stream) => _strides[stream];

    /// <summary>The channel of an attribute, and how many bytes into a vertex of its stream it starts.</summary>
    public (VertexChannel Channel, int Offset)? Find(VertexAttribute attribute) => _places[(int)attribute];
}
