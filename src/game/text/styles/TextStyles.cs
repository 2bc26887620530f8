namespace Lanternloft.Text;

/// <summary>The text colours, as they are authored.</summary>
public sealed class TextStyles : DataAsset
{
    [TemplateField] TextSwatchEntry[] _swatches = [];

    public ReadOnlySpan<TextSwatchEntry> Swatches => _swatches;
}

/// <param name="Retired">It gives no colour any more, but its id stays taken.</param>
public record struct TextSwatchEntry(
    [property: TemplateField] TextSwatchId Id,
    [property: TemplateField] Color32 Color,
    [property: TemplateField] bool Retired = false);

public static class TextStylesProvider
{
    static TextStyleTable? _table;

    static TextStylesProvider() => FrameLoop.Stopped += static () => _table = null;

    public static void Prewarm() => B.Prewarm(Address.TextStyles);

    public static TextStyleTable Get() => _table ??= Resolve(B.LoadSync<TextStyles>(Address.TextStyles));

    /// <summary>Logs the entries that had to be left out.</summary>
    public static TextStyleTable Resolve(TextStyles? asset)
    {
        List<TextStyleIssue> issues = [];
        var table = TextStyleTable.Resolve(asset is null ? [] : asset.Swatches, issues);
        foreach (TextStyleIssue issue in issues)
            L.E($"{issue.Message()} - kind={issue.Kind} id={(uint)issue.Id} index={issue.Index}");
        return table;
    }
}
