using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>A cat's room with all that can ever stand in it. Its origin is its middle. Get it from the BoxDefCache.</summary>
public sealed class BoxDef : Asset, IStoredAsset<BoxDef>
{
    public required CatType CatType { get; init; }

    public required BoxAtlas Atlas { get; init; }

    public required Mesh Wall { get; init; }

    public required BoxStuffDef[] Interiors { get; init; }

    public required BoxStuffDef[] Treasures { get; init; }

    public required TesselAnchorCollection CatAnchors { get; init; }

    public required BoxChoreItemSlotCollection ChoreItemSlots { get; init; }

    /// <summary>Shared by the wall and all the stuff; premultiplied.</summary>
    public Texture Texture => Atlas.Texture;

    static bool IStoredAsset<BoxDef>.ReadsOnWorker => true;

    public BoxStuffDef this[InteriorIndex index] => Interiors[index.Idx()];

    public BoxStuffDef this[TreasureIndex index] => Treasures[index.Idx()];

    public BoxStuffDef this[BoxStuffKey key] =>
        key.AsInterior(out InteriorKey interior) ? this[interior.Index]
        : key.AsTreasure(out TreasureKey treasure) ? this[treasure.Index]
        : throw new ArgumentOutOfRangeException(nameof(key), key, "It is neither furniture nor a treasure.");

    public DrawProps CreateMaterialPropertyBlock() => GraphicsUtils.CreatePropertyBlock(Texture);

    public void Write(AssetWriter writer)
    {
        writer.WriteValue(CatType);
        Atlas.Write(writer);
        Wall.Write(writer);
        writer.WriteList(Interiors, stuff => stuff.Write(writer));
        writer.WriteList(Treasures, stuff => stuff.Write(writer));
        CatAnchors.Write(writer);
        ChoreItemSlots.Write(writer);
    }

    public static BoxDef Read(AssetReader reader) => new()
    {
        CatType = reader.ReadValue<CatType>(),
        Atlas = BoxAtlas.Read(reader),
        Wall = Mesh.Read(reader),
        Interiors = reader.ReadList(() => BoxStuffDef.Read(reader)),
        Treasures = reader.ReadList(() => BoxStuffDef.Read(reader)),
        CatAnchors = TesselAnchorCollection.Read(reader),
        ChoreItemSlots = BoxChoreItemSlotCollection.Read(reader),
    };
}
