namespace Lanternloft.Engine;

/// <summary>How the pixels of a texture lie in memory. The numbers are stored in files.</summary>
public enum PixelFormat : byte
{
    /// <summary>One byte of coverage a pixel, as in glyph textures. Shaders read it as black with that alpha.</summary>
    Alpha8 = 1,
    Rgba8 = 4,

    /// <summary>Squares of pixels in 16 bytes each. The graphics card gets all ASTC formats decoded, as RGBA.</summary>
    Astc4x4 = 48,
    Astc5x5,
    Astc6x6,
    Astc8x8,
    Astc10x10,
    Astc12x12,
}

public static class PixelFormats
{
    public static bool IsAstc(this PixelFormat format) => format.BlockSide() > 1;

    public static int BlocksAlong(this PixelFormat format, int pixels) => (pixels + format.BlockSide() - 1) / format.BlockSide();

    /// <summary>The side of the squares in which pixels are stored together; 1 where each stands alone.</summary>
    public static int BlockSide(this PixelFormat format) => format switch
    {
        PixelFormat.Astc4x4 => 4,
        PixelFormat.Astc5x5 => 5,
        PixelFormat.Astc6x6 => 6,
        PixelFormat.Astc8x8 => 8,
        PixelFormat.Astc10x10 => 10,
        PixelFormat.Astc12x12 => 12,
        _ => 1,
    };
}
