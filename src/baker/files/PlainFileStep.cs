namespace Lanternloft.Baker;

/// <summary>Each file below assets/files becomes a built-in raw asset, named by its path without the extension.</summary>
sealed class PlainFileStep : IBakeStep
{
    const string Folder = "files";

    public IEnumerable<BakeJob> Plan(SourceTree sources) => sources.Find(Folder, "").Select(path => new BakeJob(path, Bake));

    static void Bake(BakeContext context)
    {
        string name = Path.ChangeExtension(context.Source[(Folder.Length + 1)..], null);
        context.Add(new RawAsset(context.ReadBytes(context.Source)) { Name = name }, AssetHome.BuiltIn);
    }
}
