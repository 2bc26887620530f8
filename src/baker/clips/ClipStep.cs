using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>
/// Each XML file under <c>clips</c> becomes the <see cref="AnimationClip"/> or <see cref="AnimatorGraph"/> of its name.
/// docs/animation.md has the format.
/// </summary>
sealed class ClipStep : IBakeStep
{
    public const string Folder = "clips";

    public IEnumerable<BakeJob> Plan(SourceTree sources) => sources.Find(Folder, ".xml").Select(file => new BakeJob(file, Bake));

    static void Bake(BakeContext context)
    {
        XElement root = context.ReadXml(context.Source);
        string name = Path.GetFileNameWithoutExtension(context.Source);

        if (root.Name == "clip") context.Add(new AuthoredClip(context, root).Build(name));
        else if (root.Name == "graph") new AuthoredGraph(context, name).Bake(root);
        else throw root.Unknown("element", root.Name.LocalName, ["clip", "graph"]);
    }
}
