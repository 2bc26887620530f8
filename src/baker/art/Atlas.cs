namespace Lanternloft.Baker;

/// <summary>Pictures laid side by side on one sheet, in shelves from the tallest to the lowest.</summary>
/// <param name="Places">Where each picture lies, in the order given.</param>
sealed record Atlas(Picture Sheet, RectF[] Places)
{
    public const int LongestSide = 4096;

    // Each picture's edge is repeated this far around it and cells begin at multiples of it, so that down to an eighth of
    // the size no pixel mixes two pictures.
    const int Gutter = 8;

    /// <summary>None where they do not fit.</summary>
    public static Atlas? Pack(Picture[] pictures)
    {
        int widest = pictures.Max(picture => CellSide(picture.Width));
        double area = pictures.Sum(picture => (double)CellSide(picture.Width) * CellSide(picture.Height));
        int squareWidth = Math.Max(widest, Math.Min(LongestSide, CellSide((int)Math.Sqrt(area * 1.2))));

        // Tall pictures may leave so much of a square unused that only the full width holds them.
        return Pack(pictures, squareWidth) ?? Pack(pictures, LongestSide);
    }

    static Atlas? Pack(Picture[] pictures, int width)
    {
        var places = Arrange(pictures, width);
        var extent = places.Aggregate(Vector2.Zero, (most, place) => Vector2.Max(most, place.Max));
        var (sheetWidth, sheetHeight) = (CellSide((int)extent.X - Gutter), CellSide((int)extent.Y - Gutter));
        if (Math.Max(sheetWidth, sheetHeight) > LongestSide) return null;

        var sheet = new Picture(sheetWidth, sheetHeight);
        foreach (var (picture, place) in pictures.Zip(places)) CopyWithGutter(picture, sheet, (int)place.Min.X, (int)place.Min.Y);
        return new(sheet, places);
    }

    static int CellSide(int side) => (side + Gutter - 1) / Gutter * Gutter + 2 * Gutter;

    static RectF[] Arrange(Picture[] pictures, int width)
    {
        var places = new RectF[pictures.Length];
        int x = 0, shelfBottom = 0, shelfTop = 0;
        foreach (var (i, picture) in pictures.Index().OrderByDescending(entry => entry.Item.Height))
        {
            if (x + CellSide(picture.Width) > width) (x, shelfBottom) = (0, shelfTop);

            places[i] = new RectF(new Vector2(x + Gutter, shelfBottom + Gutter), new Vector2(picture.Width, picture.Height));
            x += CellSide(picture.Width);
            shelfTop = Math.Max(shelfTop, shelfBottom + CellSide(picture.Height));
        }
        return places;
    }

    static void CopyWithGutter(Picture picture, Picture sheet, int left, int bottom)
    {
        int right = CellSide(picture.Width) - Gutter, top = CellSide(picture.Height) - Gutter;
        for (int y = -Gutter; y < top; y++)
        {
            for (int x = -Gutter; x < right; x++)
                sheet[left + x, bottom + y] = picture[Math.Clamp(x, 0, picture.Width - 1), Math.Clamp(y, 0, picture.Height - 1)];
        }
    }
}
