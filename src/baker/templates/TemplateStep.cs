namespace Lanternloft.Baker;

/// <summary>
/// Each XML file under <c>templates</c> becomes the <see cref="Template"/> of its name. docs/templates.md has the format.
/// </summary>
sealed class TemplateStep : IBakeStep
{
    public IEnumerable<BakeJob> Plan(SourceTree sources) =>
        sources.Find(AuthoredTemplate.Folder, ".xml").Select(file => new BakeJob(file, Bake));

    static void Bake(BakeContext context) => Add(context, AuthoredTemplate.Read(context, context.Source));

    public static void Add(BakeContext context, AuthoredTemplate template)
    {
        AssetHome home = HomeAttribute.Read(template.Element);
        if (context.HasErrors) return;

        context.Add(typeof(Template), template.Name, writer => new DraftWriter(writer).WriteTree(template.Root), home);
    }
}
