using System.Runtime.InteropServices;

namespace Lanternloft.Tests;

/// <summary>The pixels of one frame, row by row from the bottom.</summary>
sealed record Screenshot(Color32[] Pixels, int Width, int Height)
{
    public Color32 this[int x, int y] => Pixels[y * Width + x];

    public Color32 this[Vector2 point] => this[(int)point.X, (int)point.Y];

    /// <summary>For looking at a picture while writing a test.</summary>
    public void Save(string path) =>
        File.WriteAllBytes(path, PictureFile.EncodePng(MemoryMarshal.AsBytes(Pixels.AsSpan()), Width, Height));
}
