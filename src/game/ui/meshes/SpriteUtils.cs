namespace Lanternloft.UI;

/// <summary>The measures of a sprite, and its geometry as a mesh.</summary>
public static class SpriteUtils
{
    extension(Sprite sprite)
    {
        public Vector2 SizeInUnits() => sprite.PixelRect.Size / sprite.PixelsPerUnit;

        /// <summary>Its natural size in canvas units.</summary>
        public Vector2 SizeInPx() => sprite.PixelRect.Size * (Sprite.DefaultPixelsPerUnit / sprite.PixelsPerUnit);

        public float WidthInPx() => sprite.SizeInPx().X;

        public float HeightInPx() => sprite.SizeInPx().Y;

        public Vector2 CalcNormPivot() => sprite.Pivot / sprite.PixelRect.Size;

        /// <summary>What lies within its borders, in the coordinates of <see cref="Sprite.OuterUv"/>.</summary>
        public RectF InnerUV()
        {
            Vector2 perPixel = sprite.OuterUv.Size / sprite.PixelRect.Inset(sprite.Padding).Size;
            return sprite.OuterUv.Inset((sprite.Border - sprite.Padding) * perPixel.XYXY());
        }

        /// <summary>A point well inside it, for the vertices of shapes that are filled with one flat colour.</summary>
        public Vector2 SolidUV() => sprite.InnerUV().Center;

        /// <summary>The box around its mesh, which leaves out the clear margin.</summary>
        public RectF MeasureGeometry()
        {
            using var _ = MeshBuilderPool.Rent(out MeshBuilder builder);
            builder.Poses.SetUp(sprite.Vertices);
            return builder.Poses.CalculateBoundingRect();
        }

        public void ScalePositions(float scale)
        {
            using var _ = MeshBuilderPool.Rent(out MeshBuilder builder);
            builder.AddSpriteMesh(sprite, new Vector2(scale), Vector2.Zero, Color32.White);
            builder.FillColoredAndInvalidate(sprite);
        }
    }

    extension(Mesh mesh)
    {
        public void CopyFromSprite(Sprite sprite) => mesh.Set(sprite.Vertices, sprite.Uvs, colors: [], sprite.Triangles);

        public void CopyFromSpriteWithColor(Sprite sprite, Color32 tint)
        {
            using var _ = MeshBuilderPool.Rent(out MeshBuilder builder);
            builder.AddSpriteMesh(sprite, Vector2.One, Vector2.Zero, tint);
            builder.Fill(mesh);
        }
    }
}
