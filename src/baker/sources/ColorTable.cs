namespace Lanternloft.Baker;

/// <summary>The named colours that art and templates share.</summary>
sealed class ColorTable(BakeContext context)
{
    public const string File = "colors.txt";

    readonly Dictionary<string, Color32> _colors = [];

    public IEnumerable<string> Names => _colors.Keys;

    public static ColorTable Read(BakeContext context)
    {
        var table = new ColorTable(context);
        if (!context.Exists(File)) return table;

        foreach (var (place, words) in context.ReadRows(File))
        {
            if (words is not [var name, var value])
                context.Error(place, "A line holds a name and a colour, such as 'Ivory FFF8E9'.");
            else if (!table._colors.TryAdd(name, table.Parse(place, value)))
                context.Error(place, $"The colour '{name}' is named twice.");
        }
        return table;
    }

    /// <summary>Reads a name or <c>#RRGGBB[AA]</c>, either with an opacity if wanted: <c>Toffee/16</c> is 16 % Toffee.</summary>
    public bool TryParse(string text, out Color32 color)
    {
        string[] parts = text.Split('/', 2);
        if (!_colors.TryGetValue(parts[0], out color) && !Color32.TryParse(parts[0], out color)) return false;
        if (parts is not [_, var opacity]) return true;
        if (!byte.TryParse(opacity, out byte percent) || percent > 100) return false;

        color.A = (byte)MathF.Round(color.A * percent / 100f);
        return true;
    }

    /// <summary>As <see cref="TryParse"/>, but what is no colour is reported and read as white.</summary>
    public Color32 Parse(SourcePlace place, string text)
    {
        if (TryParse(text, out var color)) return color;

        context.Unknown(place, "colour", text, Names);
        return Color32.White;
    }
}
