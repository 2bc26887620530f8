namespace Lanternloft.Engine;

/// <summary>How the pixels of a texture lie in memory. The numbers are stored in files.</summary>
public enum PixelFormat : byte
{
    /// <summary>One byte of coverage a pixel, as in glyph textures. Shaders read it as black with that alpha.</summary>
    Alpha8 = 1,
    Rgba8 = 4,
}
