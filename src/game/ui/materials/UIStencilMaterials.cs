using System.Runtime.CompilerServices;

namespace Lanternloft.UI;

/// <summary>
/// The variants of materials that write, test and clear the stencil. All users of a material share one variant, so they
/// still share draw calls. A variant follows its source's values, and lives as long as the source.
/// </summary>
public static class UIStencilMaterials
{
    const int Equal = 3, Always = 8;
    const int Keep = 0, Zero = 1, Replace = 2;

    static readonly ConditionalWeakTable<Material, Material> _shownMasks = [], _maskables = [];
    static readonly Material _hiddenMask = CreateMaskMaterial(Material.DefaultUI, Replace, showGraphic: false);
    static readonly Material _unmask = CreateMaskMaterial(Material.DefaultUI, Zero, showGraphic: false);

    public static (Material Mask, Material Unmask) LoadMaskPair(bool showGraphic, Material source) =>
        (showGraphic ? ShownMask(source) : _hiddenMask, _unmask);

    public static Material Maskable(Material source) => _maskables.GetValue(source, static each => Variant(each, Equal, Keep));

    static Material ShownMask(Material source) =>
        _shownMasks.GetValue(source, static each => CreateMaskMaterial(each, Replace, showGraphic: true));

    static Material CreateMaskMaterial(Material source, int operation, bool showGraphic)
    {
        Material mask = Variant(source, Always, operation);
        mask.Set(ShaderProp.ColorMask, showGraphic ? 15 : 0);
        mask.Set(ShaderProp.UseUIAlphaClip, 1);
        return mask;
    }

    static Material Variant(Material source, int comparison, int operation)
    {
        Material variant = source.Derive();
        variant.Set(ShaderProp.Stencil, 1);
        variant.Set(ShaderProp.StencilComp, comparison);
        variant.Set(ShaderProp.StencilOp, operation);
        return variant;
    }
}
