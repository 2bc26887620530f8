using System.Runtime.InteropServices;

namespace Lanternloft.Engine;

/// <summary>
/// Joins parts of meshes in a scratch mesh, so that the mesh that receives them may itself be one of the pieces.
/// </summary>
sealed class MeshCombiner
{
    [ThreadStatic] static MeshCombiner? _ofThread;

    readonly Mesh _result = new();
    readonly List<int> _indices = [];
    readonly List<ushort> _shortIndices = [];
    readonly List<MeshPart> _parts = [];

    /// <returns>A mesh that is valid until the next call on this thread.</returns>
    public static Mesh Combine(ReadOnlySpan<MeshPiece> pieces, bool merge) => (_ofThread ??= new()).Join(pieces, merge);

    Mesh Join(ReadOnlySpan<MeshPiece> pieces, bool merge)
    {
        _result.Clear();
        _indices.Clear();
        _parts.Clear();
        if (pieces.IsEmpty) return _result;

        _result.SetLayout(pieces[0].Mesh.Layout.Channels);
        foreach (ref readonly MeshPiece piece in pieces)
            Append(piece);

        SetIndices();
        if (!merge) _result.SetParts(CollectionsMarshal.AsSpan(_parts));
        return _result;
    }

    void Append(in MeshPiece piece)
    {
        MeshPart part = piece.Mesh.GetPart(piece.Part);
        int start = _result.VertexCount;
        _result.Resize(start + part.VertexCount);

        foreach (VertexChannel channel in _result.Layout.Channels)
        {
            int stride = _result.Layout.StrideOf(channel.Stream);
            Span<byte> bytes = _result.Edit(channel.Stream);
            int offset = _result.Layout.Find(channel.Attribute)!.Value.Offset;
            for (int i = 0; i < part.VertexCount; i++)
            {
                Vector4 value = piece.Mesh.ValueOf(channel.Attribute, part.BaseVertex + part.FirstVertex + i);
                if (channel.Attribute == VertexAttribute.Position) value = Vector4.Transform(value, piece.Matrix);
                channel.Encode(value, bytes[((start + i) * stride + offset)..]);
            }
        }

        _parts.Add(new(_indices.Count, part.IndexCount));
        for (int i = 0; i < part.IndexCount; i++)
            _indices.Add(piece.Mesh.IndexAt(part.IndexStart + i) - part.FirstVertex + start);
    }

    void SetIndices()
    {
        if (_result.VertexCount > ushort.MaxValue + 1)
        {
            _result.SetIndices(CollectionsMarshal.AsSpan(_indices));
            return;
        }

        _shortIndices.Clear();
        foreach (int index in _indices)
            _shortIndices.Add((ushort)index);
        _result.SetIndices(CollectionsMarshal.AsSpan(_shortIndices));
    }
}
