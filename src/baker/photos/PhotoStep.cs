using System.Xml.Linq;
using Lanternloft.Content;
using Lanternloft.Foundation;
using Lanternloft.GameRules;

namespace Lanternloft.Baker;

/// <summary>Stages each row of assets/photos/photos.txt as a treasure's photo or a diary's picture, in its cat's pack.</summary>
sealed class PhotoStep : IBakeStep
{
    const string Table = "photos/photos.txt", Diary = "diary";

    /// <summary>Raise it when the staging changes, or the pictures in the user's cache stay as they are.</summary>
    const int Version = 1;

    const float RoomWidth = 1400, Side = 896, Pixels = 768, FloorY = 860, CatDistance = 270;

    public IEnumerable<BakeJob> Plan(SourceTree sources) => sources.Contains(Table)
        ? Enum.GetValues<CatType>().Select(cat => new BakeJob($"photos/{cat}", context => Bake(context, cat)))
        : [];

    static void Bake(BakeContext context, CatType cat)
    {
        TextRow[] rows = [.. new TextTable(context, Table).Rows.Where(row => row["cat"] == $"{cat}")];
        string[] sources = [RoomOf(cat), "colors.txt", .. context.Find(CatStep.Folder, "")];
        string ingredients = UserCache.KeyOf(sources.Select(context.ReadBytes));

        foreach (TreasureKey key in Enum.GetValues<TreasureIndex>().Select(index => new TreasureKey(cat, index)))
            Add(key.Index.Str(), TreasurePhotoFiles.SlotOf(key), CatAssetLocator.Locate(key));
        Add(Diary, CatDiaryFiles.SlotOf(cat), CatAssetLocator.CatDiary(cat));

        void Add(string picture, ContentSlot slot, AssetLocation location)
        {
            TextRow row = rows.FirstOrDefault(row => row["picture"] == picture)
                ?? throw new BakeException(new(Table), $"There is no row for the picture '{picture}' of {cat}.");
            string name = $"Photo_{cat}_{picture}";
            context.AddContentPicture(
                slot, name, new((ushort)location.BundleId, (ushort)location.AssetIndex),
                recipe: $"{Version} {ingredients} {row["beside"]}", () => Drawing.Read(context, name, Stage(context, cat, row)));
        }
    }

    static XElement Stage(BakeContext context, CatType cat, TextRow row)
    {
        XElement room = context.ReadXml(RoomOf(cat));
        XElement piece = room.Elements().FirstOrDefault(group => group.Text("id") == row["beside"])
            ?? throw new BakeException(row.Place, $"The room of {cat} has no '{row["beside"]}'.");

        float pieceX = piece.ToDrawing().Translation.X, catX = pieceX + (pieceX < RoomWidth / 2 ? CatDistance : -CatDistance);
        float left = Math.Clamp((pieceX + catX - Side) / 2, 0, RoomWidth - Side);
        room.SetAttributeValue("viewBox", $"{left} 0 {Side} {Side}");
        room.SetAttributeValue("scale", Pixels / Side);

        XElement sitter = CatStep.OutfitOf(context, cat, out _).Dress($"{CatStep.Folder}/Cat.svg");
        room.Add(new XElement("g", new XAttribute("transform", $"translate({catX} {FloorY})"), sitter.Elements()));
        return room;
    }

    static string RoomOf(CatType cat) => $"rooms/{cat}{ArtStep.Ending}";
}
