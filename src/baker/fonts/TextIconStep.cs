using Lanternloft.Text;

namespace Lanternloft.Baker;

/// <summary>Paints each <see cref="TextIcon"/> into its cell of the strip that labels take their pictures from.</summary>
sealed class TextIconStep : IBakeStep
{
    const string Material = "materials/text.xml";
    const int CellSide = 64;

    public IEnumerable<BakeJob> Plan(SourceTree sources) => File.Exists(sources.FullPath(Material)) ? [new(Material, Bake)] : [];

    static void Bake(BakeContext context)
    {
        var strip = new Picture(CellSide * TextSprites.CellCount, CellSide);
        IReadOnlyList<string> art = context.Find("art", ".svg");
        foreach (TextIcon icon in Enum.GetValues<TextIcon>())
        {
            string path = art.FirstOrDefault(path => Path.GetFileName(path) == $"Icon{icon}.svg")
                ?? throw new BakeException(new(Material), $"The text icon {icon} needs a file Icon{icon}.svg below art.");
            Picture cell = Drawing.Read(context, $"{icon}", context.ReadXml(path)).Paint(CellSide, CellSide);

            int left = ((char)icon - TextSprites.First) * CellSide;
            for (int y = 0; y < CellSide; y++)
                cell.Pixels.AsSpan(y * CellSide, CellSide).CopyTo(strip.Pixels.AsSpan(y * strip.Width + left));
        }
        context.Add(strip.ToTexture("TextSpriteStrip"));
    }
}
