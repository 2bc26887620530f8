using System.Runtime.InteropServices;

namespace Lanternloft.Engine;

/// <summary>What a channel means. The number is its location in the shaders.</summary>
public enum VertexAttribute : byte { Position, Color, Uv0, Uv1, Uv2 }

public enum VertexFormat : byte { Float32, Float16, UNorm8 }

/// <summary>
/// One value of every vertex: <paramref name="Dimension"/> numbers of one format, in one of the mesh's streams.
/// </summary>
public readonly record struct VertexChannel(VertexAttribute Attribute, VertexFormat Format, int Dimension, int Stream = 0)
{
    public int Size => Dimension * Format switch { VertexFormat.Float32 => 4, VertexFormat.Float16 => 2, _ => 1 };

    /// <summary>What shaders read for an attribute that a mesh lacks.</summary>
    internal static Vector4 Missing(VertexAttribute attribute) =>
        attribute == VertexAttribute.Color ? Vector4.One : Vector4.UnitW;

    internal Vector4 Decode(ReadOnlySpan<byte> bytes)
    {
        Vector4 value = Vector4.UnitW;
        for (int i = 0; i < Dimension; i++)
        {
            value[i] = Format switch
            {
                VertexFormat.Float32 => MemoryMarshal.Cast<byte, float>(bytes)[i],
                VertexFormat.Float16 => (float)MemoryMarshal.Cast<byte, Half>(bytes)[i],
                _ => bytes[i] / 255f,
            };
        }
        return value;
    }

    internal void Encode(Vector4 value, Span<byte> bytes)
    {
        for (int i = 0; i < Dimension; i++)
        {
            if (Format == VertexFormat.Float32) MemoryMarshal.Cast<byte, float>(bytes)[i] = value[i];
            else if (Format == VertexFormat.Float16) MemoryMarshal.Cast<byte, Half>(bytes)[i] = (Half)value[i];
            else bytes[i] = (byte)MathF.Round(Math.Clamp(value[i], 0, 1) * 255);
        }
    }
}
