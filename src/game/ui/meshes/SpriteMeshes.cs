namespace Lanternloft.UI;

/// <summary>Sprites as quads, for graphics whose texture is the sprite's.</summary>
public static class SpriteMeshes
{
    extension(MeshBuilder builder)
    {
        /// <summary>Stretches the whole picture over the area, the clear margin that its atlas left out included.</summary>
        public void AddSprite(Sprite sprite, RectF area, Color32 color)
        {
            Vector2 unitsPerPixel = area.Size / sprite.PixelRect.Size;
            builder.AddQuad(area.Inset(sprite.Padding * Twice(unitsPerPixel)), color, sprite.OuterUv);
        }

        /// <summary>The sprite's own mesh, with each position scaled and then moved.</summary>
        public void AddSpriteMesh(Sprite sprite, Vector2 scale, Vector2 offset, Color32 color)
        {
            int first = builder.Poses.Count;
            ReadOnlySpan<Vector3> places = sprite.Vertices;
            for (int i = 0; i < places.Length; i++)
                builder.AddVertex(places[i].AsVector2() * scale + offset, color, sprite.Uvs[i]);
            foreach (ushort index in sprite.Triangles) builder.Indices.Add((ushort)(first + index));
        }

        /// <summary>
        /// Keeps the sprite's borders at their size and stretches what lies between. Borders without room shrink.
        /// </summary>
        public void AddNineSlice(Sprite sprite, RectF area, float unitsPerPixel, Color32 color)
        {
            Vector4 border = sprite.Border;
            Vector2 both = Vector2.Max(new(border.X + border.Z, border.Y + border.W), Vector2.One);
            Vector4 scale = Twice(Vector2.Min(new(unitsPerPixel), area.Size / both));
            RectF outer = area.Inset(sprite.Padding * scale), inner = area.Inset(border * scale);

            Vector2 uvPerPixel = sprite.OuterUv.Size / sprite.PixelRect.Inset(sprite.Padding).Size;
            RectF outerUv = sprite.OuterUv, innerUv = outerUv.Inset((border - sprite.Padding) * Twice(uvPerPixel));
            for (int cell = 0; cell < 9; cell++)
                builder.AddQuad(Cell(outer, inner, cell), color, Cell(outerUv, innerUv, cell));
        }
    }

    static RectF Cell(RectF outer, RectF inner, int cell)
    {
        ReadOnlySpan<Vector2> lines = [outer.Min, inner.Min, inner.Max, outer.Max];
        (int row, int column) = Math.DivRem(cell, 3);
        return RectF.Between(new(lines[column].X, lines[row].Y), new(lines[column + 1].X, lines[row + 1].Y));
    }

    static Vector4 Twice(Vector2 pair) => new(pair, pair.X, pair.Y);
}
