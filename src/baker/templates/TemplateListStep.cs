using System.Text;
using Lanternloft.Devtools;

namespace Lanternloft.Baker;

/// <summary>
/// Tells the gallery which templates there are. Built-in ones are its own frame, those of the world need a sheet's camera, and
/// those in a series have no address.
/// </summary>
sealed class TemplateListStep : IBakeStep
{
    const string Folder = "templates";

    public IEnumerable<BakeJob> Plan(SourceTree sources) => sources.Find(Folder, ".xml") is [] ? [] : [new(Folder, List)];

    static void List(BakeContext context)
    {
        IEnumerable<string?> names = context.Find(Folder, ".xml")
            .Where(path => !path.Split('/').Any(folder => folder is "builtin" or "world"))
            .Where(path => context.ReadXml(path).Attribute(HomeAttribute.Name) is null)
            .Select(Path.GetFileNameWithoutExtension);
        var list = new RawAsset(Encoding.UTF8.GetBytes(string.Join('\n', names))) { Name = TemplatePages.ListName };
        context.Add(list, AssetHome.BuiltIn);
    }
}
