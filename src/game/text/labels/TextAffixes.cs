namespace Lanternloft.Text;

/// <summary>Adds to both ends of a label's text, after its lines are broken. Only the first on a label counts.</summary>
public abstract class TextAffixBase : LabelCompanion
{
    public abstract (string? Prefix, string? Suffix) Affix();
}

public sealed class TextModifier_AddText : TextAffixBase
{
    [TemplateField] string _prefix = "", _suffix = "";

    public override (string?, string?) Affix() => (_prefix, _suffix);
}

/// <summary>Appends a joiner and a line in the language in use.</summary>
public sealed class TextModifier_AddTextWithTextKey : TextAffixBase
{
    [TemplateField] TextKey _suffix;
    [TemplateField] string _joiner = "";

    string? _affix, _affixFrom;

    public void InvalidateAffix()
    {
        _affixFrom = null;
        InvalidateLabel();
    }

    public override (string?, string?) Affix()
    {
        string line = LangPack.Text(_suffix);
        if (!ReferenceEquals(line, _affixFrom)) (_affix, _affixFrom) = (_joiner + line, line);
        return (null, _affix);
    }
}
