namespace Lanternloft.UI;

/// <summary>The stock materials. Each is loaded at its first use; one that is missing is logged and drawn as normal.</summary>
public static class MaterialCatalog
{
    static readonly BundledAssetHandle
        _uiPremult = new(Address.UI_PremultAlpha),
        _uiAdditive = new(Address.UI_Additive),
        _uiAdditivePremult = new(Address.UI_Additive_Premult),
        _uiMultiply = new(Address.UI_Multiply),
        _uiMultiplyPremult = new(Address.UI_Multiply_Premult),
        _uiSolid = new(Address.UI_Solid),
        _uiInteriorOutline = new(Address.UI_InteriorOutline),
        _uiSepia = new(Address.UI_Sepia),
        _uiSepiaPremult = new(Address.UI_Sepia_Premult),
        _rdPremult = new(Address.RD_Premult);

    public static Material UIPremult => Premultiplied(_uiPremult);
    public static Material UIAdditive => Straight(_uiAdditive);
    public static Material UIAdditivePremult => Premultiplied(_uiAdditivePremult);
    public static Material UIMultiply => Straight(_uiMultiply);
    public static Material UIMultiplyPremult => Premultiplied(_uiMultiplyPremult);
    public static Material UISolid => Straight(_uiSolid);
    public static Material UIInteriorOutline => Straight(_uiInteriorOutline);
    public static Material UISepia => Straight(_uiSepia);
    public static Material UISepiaPremult => Premultiplied(_uiSepiaPremult);
    public static Material RDPremult => Premultiplied(_rdPremult);

    public static Material Resolve(GraphicMaterialKey key) => key.Kind switch
    {
        GraphicMaterialKind.Normal when key.IsPremult => UIPremult,
        GraphicMaterialKind.Additive => key.IsPremult ? UIAdditivePremult : UIAdditive,
        GraphicMaterialKind.Solid => UISolid,
        GraphicMaterialKind.Multiply => key.IsPremult ? UIMultiplyPremult : UIMultiply,
        GraphicMaterialKind.Sepia => key.IsPremult ? UISepiaPremult : UISepia,
        GraphicMaterialKind.Custom =>
            throw new InvalidOperationException("Custom must be resolved by ICustomMaterialProvider, not MaterialCatalog."),
        _ => Material.DefaultUI,
    };

    /// <summary>Starts loading those that the first screens need.</summary>
    public static void Prewarm()
    {
        foreach (BundledAssetHandle handle in new[] { _uiPremult, _uiMultiply, _uiSolid, _rdPremult, _uiInteriorOutline })
            handle.Prewarm();
    }

    static Material Straight(BundledAssetHandle handle) => handle.Get() as Material ?? Material.DefaultUI;

    static Material Premultiplied(BundledAssetHandle handle) => handle.Get() as Material ?? Material.DefaultPremultiplied;
}
