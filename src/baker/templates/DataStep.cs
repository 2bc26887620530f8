using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>
/// Each XML file under <c>data</c> holds one <see cref="DataAsset"/>, named as the file, or a <c>data</c> list of named ones.
/// </summary>
sealed class DataStep : IBakeStep
{
    public IEnumerable<BakeJob> Plan(SourceTree sources) => sources.Find("data", ".xml").Select(file => new BakeJob(file, Bake));

    static void Bake(BakeContext context)
    {
        XElement root = context.ReadXml(context.Source);
        if (root.Name != "data")
        {
            Bake(context, root, Path.GetFileNameWithoutExtension(context.Source));
            return;
        }

        foreach (XElement element in root.Elements())
            context.Try(() => Bake(context, element, element.Required("name").Value, "name"));
    }

    public static void Bake(BakeContext context, XElement element, string name, params string[] otherAttributes)
    {
        var record = new RecordDraft(ClassCatalog.Find(element, typeof(DataAsset), "data asset class"));
        new AuthoredFields(context, parts: null).Read(element, record, [HomeAttribute.Name, .. otherAttributes]);
        if (context.HasErrors) return;

        context.Add(record.Class, name, writer => new DraftWriter(writer).WriteRecord(typeof(DataAsset), record),
            HomeAttribute.Read(element), SourcePlace.Of(element));
    }
}
