namespace Lanternloft.Engine;

/// <summary>A sprite in nine pieces: the corners keep their size, and what lies between them stretches.</summary>
static class SlicedSprite
{
    const int Lines = 4;

    static readonly ushort[] _indices =
    [
        .. from row in Enumerable.Range(0, Lines - 1)
           from column in Enumerable.Range(0, Lines - 1)
           from corner in new[] { 0, Lines, Lines + 1, Lines + 1, 1, 0 }
           select (ushort)(row * Lines + column + corner),
    ];

    public static void Fill(Mesh mesh, Sprite sprite, Vector2 size)
    {
        Span<Vector3> positions = stackalloc Vector3[Lines * Lines];
        Span<Vector2> uvs = stackalloc Vector2[Lines * Lines];
        for (int i = 0; i < positions.Length; i++)
        {
            var (x, u) = Line(sprite, size, axis: 0, i % Lines);
            var (y, v) = Line(sprite, size, axis: 1, i / Lines);
            (positions[i], uvs[i]) = (new(x, y, 0), new(u, v));
        }

        mesh.Set(positions, uvs, colors: [], _indices);
        Vector2 corner = -sprite.Pivot / sprite.PixelRect.Size * size;
        mesh.Bounds = new(new(corner, 0), new(corner + size, 0));
    }

    static (float Position, float Uv) Line(Sprite sprite, Vector2 size, int axis, int line)
    {
        float length = sprite.PixelRect.Size[axis];
        var (lowBorder, highBorder) = (sprite.Border[axis], sprite.Border[axis + 2]);
        var (firstHeld, lastHeld) = (sprite.Padding[axis], length - sprite.Padding[axis + 2]);
        ReadOnlySpan<float> lines = [0, lowBorder, length - highBorder, length];
        float pixel = Math.Clamp(lines[line], firstHeld, lastHeld);

        // Borders that do not fit shrink together. The middle may have no pixels, and then lies wholly between lines 1 and 2.
        float borders = lowBorder + highBorder, middle = length - borders;
        float borderScale = borders > 0 ? Math.Min(1 / sprite.PixelsPerUnit, size[axis] / borders) : 0;
        float middlePassed = Math.Clamp(pixel - lowBorder, 0, Math.Max(0, middle));
        float shareOfMiddle = middle > 0 ? middlePassed / middle : line / 2;
        float position = (pixel - middlePassed) * borderScale + shareOfMiddle * (size[axis] - borders * borderScale);

        float uv = sprite.OuterUv.Min[axis] + sprite.OuterUv.Size[axis] * (pixel - firstHeld) / (lastHeld - firstHeld);
        return (position - sprite.Pivot[axis] / length * size[axis], uv);
    }
}
