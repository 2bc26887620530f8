using System.Buffers.Binary;
using System.Text;
using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class IconTests : IDisposable
{
    static readonly Color32 _red = new(255, 0, 0);

    readonly TestBake _bake = new TestBake(new IconStep())
        .Write("colors.txt", "Red FF0000")
        .Write("icon.svg", """<svg viewBox="0 0 10 10"><rect width="10" height="10" fill="Red"/></svg>""");

    public IconTests() => _bake.Bake();

    public void Dispose() => _bake.Dispose();

    [Theory]
    [InlineData("png")]
    [InlineData("ico")]
    public void Linux_and_Windows_get_a_large_picture(string ending)
    {
        Texture icon = PictureFile.Decode(Read(ending))!;

        Assert.Equal((new Vector2(256), _red), (icon.Size, icon.Pixels[0]));
    }

    [Fact]
    public void A_mac_finds_each_picture_by_the_length_of_the_one_before()
    {
        ReadOnlySpan<byte> file = Read("icns");
        Assert.Equal(("icns", file.Length), HeaderOf(file));

        List<(string, int)> pictures = [];
        for (var rest = file[8..]; !rest.IsEmpty;)
        {
            var (kind, length) = HeaderOf(rest);
            pictures.Add((kind, PictureFile.Decode(rest[8..length])!.Width));
            rest = rest[length..];
        }
        Assert.Contains(("ic07", 128), pictures);
        Assert.Contains(("ic10", 1024), pictures);
    }

    byte[] Read(string ending) => File.ReadAllBytes(Path.Combine(_bake.Baked, $"icon/lanternloft.{ending}"));

    static (string Kind, int Length) HeaderOf(ReadOnlySpan<byte> chunk) =>
        (Encoding.ASCII.GetString(chunk[..4]), BinaryPrimitives.ReadInt32BigEndian(chunk[4..]));
}
