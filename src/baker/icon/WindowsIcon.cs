namespace Lanternloft.Baker;

/// <summary>An .ico file: a list of pictures, and then their PNG files.</summary>
static class WindowsIcon
{
    const int HeaderLength = 6, RowLength = 16;
    const ushort IsIcon = 1, Planes = 1, BitsPerPixel = 32;

    public static readonly int[] Sides = [16, 24, 32, 48, 64, 256];

    /// <param name="pictures">PNG files by their side.</param>
    public static byte[] Write(IReadOnlyDictionary<int, byte[]> pictures)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write((ushort)0);
        writer.Write(IsIcon);
        writer.Write((ushort)Sides.Length);

        int start = HeaderLength + Sides.Length * RowLength;
        foreach (int side in Sides)
        {
            writer.Write((byte)side);   // 256 does not fit, and is written as 0
            writer.Write((byte)side);
            writer.Write((ushort)0);
            writer.Write(Planes);
            writer.Write(BitsPerPixel);
            writer.Write(pictures[side].Length);
            writer.Write(start);
            start += pictures[side].Length;
        }
        foreach (int side in Sides) writer.Write(pictures[side]);
        return stream.ToArray();
    }
}
