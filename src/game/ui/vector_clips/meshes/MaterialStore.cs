namespace Lanternloft.UI;

/// <summary>The materials that clips are drawn with.</summary>
public sealed class MaterialStore : DataAsset
{
    public static MaterialStore Instance => field ??= B.LoadSync<MaterialStore>(Address.SwfMaterialStore)
        ?? throw new InvalidOperationException("The materials of clips are not among the baked assets.");

    [TemplateField] public Material Normal { get; private set; } = null!;

    /// <summary>For the parts of a masked frame in the world: plain, masked, plain.</summary>
    [TemplateField] public Material[] Masked { get; private set; } = [];

    [TemplateField] public Material UI { get; private set; } = null!;

    /// <summary>Takes away what lies outside of a sprite.</summary>
    [TemplateField] public Material SpriteMask { get; private set; } = null!;

    Material[] NormalGroup => field ??= [Normal];

    public Material[] Get(bool masked) => masked ? Masked : NormalGroup;
}
