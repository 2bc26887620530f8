namespace Lanternloft.Engine;

/// <summary>
/// The base of the game's authored records. Their content is their <see cref="TemplateFieldAttribute"/> members.
/// </summary>
public abstract class DataAsset : Asset, IStoredAsset<DataAsset>
{
    /// <summary>A copy with lists and records of its own. Other assets stay shared.</summary>
    public DataAsset Clone()
    {
        RequireAlive();
        return Loaded((DataAsset)new Copier().CopyRecord(this), Name);
    }

    public void Write(AssetWriter writer) => new DraftWriter(writer).WriteRecord(typeof(DataAsset), RecordDraft.Of(this));

    public static DataAsset Read(AssetReader reader) =>
        Loaded((DataAsset)DraftReader.Read(reader, drafts => drafts.ReadRecord(typeof(DataAsset))), reader.Name);

    /// <summary>All fields are set, by loading or by cloning: the place to build look-up tables.</summary>
    protected virtual void OnLoaded() { }

    static DataAsset Loaded(DataAsset asset, string name)
    {
        asset.Name = name;
        Guarded.Run(static asset => asset.OnLoaded(), asset);
        return asset;
    }
}
