namespace Lanternloft.Foundation;

/// <summary>Stands at an address in place of a template: the template, with assets that its copies get as arguments.</summary>
public sealed class InstantiationDef : DataAsset
{
    [TemplateField] Asset[] _assetDeps = [];

    [TemplateField] public Template Template { get; set; } = null!;

    internal Template Resolve(ref ArgumentArray args)
    {
        foreach (Asset asset in _assetDeps) args += asset;
        return Template;
    }
}
