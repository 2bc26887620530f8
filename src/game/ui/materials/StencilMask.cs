namespace Lanternloft.UI;

/// <summary>
/// Lets the <see cref="StencilMaskable"/> graphics below it show only where its own graphic is. Masks cannot be nested.
/// </summary>
public sealed class StencilMask : MaterialStage, IUIMaskMaterialModifier
{
    [TemplateField] bool _showMaskGraphic = true;

    public ResolvedMaterial ModifyForMask(int slot, Material material)
    {
        (Material mask, Material unmask) = UIStencilMaterials.LoadMaskPair(_showMaskGraphic, material);
        return new(mask, slot == 0 ? unmask : null);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        SetMaskablesDirty();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        SetMaskablesDirty();
    }

    void SetMaskablesDirty()
    {
        using var _ = ListPool<StencilMaskable>.Rent(out List<StencilMaskable> maskables);
        SceneObject.GetAllDown(maskables, Search.ActiveAndEnabled);
        foreach (StencilMaskable maskable in maskables) maskable.graphic.SetMaterialDirty();
    }
}

/// <summary>Shows the graphic beside it only within the enabled <see cref="StencilMask"/> above, if there is one.</summary>
public sealed class StencilMaskable : MaterialStage, IUIMaskMaterialModifier
{
    public ResolvedMaterial ModifyForMask(int slot, Material material) =>
        new(Node.Parent?.NearestUpwardsEnabled<StencilMask>() is null ? material : UIStencilMaterials.Maskable(material));
}
