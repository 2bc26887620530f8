namespace Lanternloft.Nonogram;

/// <summary>Hands a skin's colours on to several bindings, in order.</summary>
public sealed class ColorChipBindingCollection : Component, IColorChipBinding
{
    [TemplateField] IColorChipBinding[] _children = [];

    public void Apply(ColorChipset colors)
    {
        foreach (IColorChipBinding child in _children) child.Apply(colors);
    }
}
