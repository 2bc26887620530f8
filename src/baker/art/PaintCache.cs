using System.Runtime.InteropServices;
using System.Text;

namespace Lanternloft.Baker;

/// <summary>Painted pictures in the user's cache, by the SVG that they were painted from.</summary>
static class PaintCache
{
    static readonly UserCache _cache = UserCache.For("art");

    /// <param name="recipe">All that the picture depends on beside its size.</param>
    public static Picture Get(string recipe, int width, int height, Func<Picture> paint)
    {
        Picture? picture = null;
        string key = UserCache.KeyOf(Encoding.UTF8.GetBytes($"{CodeHashes.Painter} {width} {height} {recipe}"));
        byte[] packed = _cache.Get(key, () => Pack(picture = paint()));
        if (picture is not null) return picture;

        picture = new Picture(width, height);
        PackedBytes.Read(new MemoryStream(packed), MemoryMarshal.AsBytes(picture.Pixels.AsSpan()));
        return picture;
    }

    static byte[] Pack(Picture picture)
    {
        var packed = new MemoryStream();
        PackedBytes.Write(packed, MemoryMarshal.AsBytes(picture.Pixels.AsSpan()));
        return packed.ToArray();
    }
}
