namespace Lanternloft.UI;

/// <summary>Fades the graphic beside it to one flat colour, as for the white flash of a reward.</summary>
public sealed class UIColorFactor() : UIShaderEffect("color_factor"), IColorFactor
{
    static readonly ShaderProp _factorId = ShaderProp.Of("_ColorFactor"), _colorId = ShaderProp.Of("_EffectColor");

    [TemplateField] float _colorFactor;
    [TemplateField] Color _effectColor = Color.White;

    /// <summary>From 0, the picture as it is, to 1, the flat colour.</summary>
    public float ColorFactor
    {
        get => _colorFactor;
        set => Set(ref _colorFactor, Math.Clamp(value, 0, 1));
    }

    protected override void Describe(Material material)
    {
        material.Set(_factorId, _colorFactor);
        material.Set(_colorId, _effectColor);
    }
}
