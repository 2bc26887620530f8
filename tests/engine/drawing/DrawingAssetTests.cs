using SkiaSharp;
using static Lanternloft.Tests.Engine.Easel;

namespace Lanternloft.Tests.Engine;

/// <summary>All of this works without a window.</summary>
public sealed class DrawingAssetTests
{
    [Fact]
    public void A_texture_comes_back_with_its_settings_and_all_its_levels()
    {
        var texture = new Texture(5, 2, PixelFormat.Alpha8, mipmaps: true);
        (texture.Filter, texture.Wrap) = (TextureFilter.Point, TextureWrap.Mirror);
        texture.Raw[^1] = 9;

        Texture read = Reread(texture);
        Assert.Equal((5, 2, PixelFormat.Alpha8), (read.Width, read.Height, read.Format));
        Assert.Equal((TextureFilter.Point, TextureWrap.Mirror), (read.Filter, read.Wrap));
        Assert.Equal((10 + 2 + 1, 9), (read.Raw.Length, read.Raw[^1]));
    }

    [Fact]
    public void A_trimmed_sprite_covers_only_what_its_texture_holds_whatever_size_that_gets_later()
    {
        var atlas = new Texture(100, 50) { Name = "atlas" };
        var sprite = new Sprite(
            atlas, new(10, 10, 40, 20), pivot01: new(0.5f, 0), pixelsPerUnit: 10,
            border: new(1, 2, 3, 4), padding: new(10, 0, 0, 5));
        atlas.Recreate(4, 4, PixelFormat.Rgba8);

        Sprite read = Reread(sprite, atlas);
        Assert.Equal(new(-2, 0, 4, 2), read.Bounds.Front);
        Assert.Equal([new(-1, 0, 0), new(2, 1.5f, 0)], [read.Vertices[0], read.Vertices[3]]);
        Assert.Equal(new(0.2f, 0.2f, 0.3f, 0.3f), read.OuterUv);
        Assert.Equal((atlas, new Vector2(20, 0), sprite.Border), (read.Texture, read.Pivot, read.Border));
    }

    [Fact]
    public void A_material_comes_back_with_its_shared_shader_keywords_and_values()
    {
        var ramp = new Texture(1, 1) { Name = "ramp" };
        var material = new Material(Shader.Get("ui_solid"));
        material.SetKeyword("FILL", on: true);
        material.Set(ShaderProp.MainTex, ramp);
        material.Set(ShaderProp.Of("_NotInTheShader"), 0.25f);

        Material read = Reread(material, ramp);
        Assert.Equal((material.Shader, true, ramp), (read.Shader, read.HasKeyword("FILL"), read.GetTexture(ShaderProp.MainTex)));
        Assert.Equal((0.25f, Color.White), (read.GetFloat(ShaderProp.Of("_NotInTheShader")), read.GetColor(ShaderProp.Color)));
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)]
    public void Combined_pieces_are_moved_and_take_the_layout_of_the_first(bool merge, int parts)
    {
        var bare = new Mesh();
        bare.SetLayout(new(VertexAttribute.Uv0, VertexFormat.Float16, 2), new(VertexAttribute.Position, VertexFormat.Float32, 3));
        bare.SetVertices<byte>(0, new byte[5 * 16]);
        bare.SetIndices([0, 0, 0, 1, 2, 3]);
        bare.SetParts(new(0, 3), new(3, 3, BaseVertex: 1));

        Mesh mesh = Quad(RectF.Unit, Red);
        mesh.Combine([new(mesh, 0, Matrix4x4.CreateScale(2)), new(bare, 1, Matrix4x4.CreateTranslation(5, 0, 0))], merge);
        mesh = Reread(mesh);

        Assert.Equal((parts, 7), (mesh.PartCount, mesh.VertexCount));
        Assert.Equal([0, 2, 3, 3, 1, 0, 4, 5, 6], mesh.ReadIndices<ushort>().ToArray());
        Assert.Equal([Red, White], mesh.Read<Color32>(2)[3..5].ToArray());
        Assert.Equal(new(0, 0, 5, 2), mesh.Bounds.Front);
        Assert.Equal(merge ? 0 : 5, mesh.GetPart(parts - 1).Bounds.Min.X);
    }

    [Fact]
    public void Bounds_that_were_set_hold_until_the_vertices_change()
    {
        Mesh mesh = Quad(RectF.Unit, Red);
        mesh.Bounds = Box3.Around(Vector3.Zero, new(8));
        Assert.Equal(8, Reread(mesh).Bounds.Size.X);

        mesh.SetQuad(new(0, 0, 3, 3), RectF.Unit, Red);
        Assert.Equal(3, mesh.Bounds.Size.X);
    }

    [Fact]
    public void The_shared_empty_mesh_cannot_be_filled()
    {
        Assert.Throws<InvalidOperationException>(() => Mesh.Empty.CopyFrom(Quad(RectF.Unit, Red)));
        Assert.Equal(0, Mesh.Empty.VertexCount);
    }

    [Fact]
    public void A_texture_that_announces_more_pixels_than_follow_is_refused()
    {
        byte[] bytes = BytesOf(Corners());
        bytes[1] = bytes[5] = 0x3F;

        Assert.Throws<InvalidDataException>(() => Texture.Read(new("huge", bytes)));
    }

    [Fact]
    public void Files_start_with_the_top_row_and_keep_the_colours_of_clear_pixels()
    {
        Texture picture = Picture(1, Red with { A = 0 }, Blue);
        using SKBitmap png = SKBitmap.Decode(picture.ToPng());
        Assert.Equal(SKColors.Blue, png.GetPixel(0, 0));
        Assert.Equal(picture.Pixels, PictureFile.Decode(picture.ToPng())!.Pixels);
        Assert.Null(PictureFile.Decode(picture.ToPng().AsSpan(..40)));

        byte[] darkBelowLight = [.. Enumerable.Repeat<byte>(0, 8 * 8 * 3), .. Enumerable.Repeat<byte>(255, 8 * 8 * 3)];
        using SKBitmap jpeg = SKBitmap.Decode(PictureFile.EncodeJpeg(darkBelowLight, width: 8, height: 16));
        Assert.InRange(jpeg.GetPixel(0, 0).Red, 250, 255);
    }

    static byte[] BytesOf<T>(T asset) where T : Asset, IStoredAsset<T>
    {
        using var writer = new AssetWriter();
        asset.Write(writer);
        return writer.ToArray();
    }

    static T Reread<T>(T asset, params Asset[] references) where T : Asset, IStoredAsset<T> =>
        T.Read(new(asset.Name, BytesOf(asset), references));
}
