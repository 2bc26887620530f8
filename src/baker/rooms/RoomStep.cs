using System.Text;
using System.Xml.Linq;
using Lanternloft.Content;
using Lanternloft.Downloads;
using Lanternloft.Foundation;
using Lanternloft.GameRules;

namespace Lanternloft.Baker;

/// <summary>Each drawing in assets/rooms becomes the <see cref="BoxDef"/> of the cat of its name, and its outlines.</summary>
sealed class RoomStep : IBakeStep
{
    static readonly UserCache _cache = UserCache.For("rooms");

    public IEnumerable<BakeJob> Plan(SourceTree sources) =>
        sources.Find("rooms", ArtStep.Ending).Select(path => new BakeJob(path, Bake) { IsArt = true });

    static void Bake(BakeContext context)
    {
        XElement svg = context.ReadXml(context.Source);
        var plan = new RoomPlan(context, svg);
        SvgCheck.Apply(context, svg);
        if (context.HasErrors) return;

        string key = UserCache.KeyOf(Encoding.UTF8.GetBytes($"{CodeHashes.Art} {plan.Cat} {plan.TableFacts} {svg}"));
        using var baked = new AssetReader("", _cache.Get(key, () => Make(plan, svg)));
        string room = $"Room_{plan.Cat}";
        var sharp = new ContentSlot(ContentGroup.Cats, BoxAtlas.TextureNameOf(room), Pack: $"{plan.Cat.Val():00}")
        {
            Format = PixelFormat.Rgba8,
            Downscale = RoomAtlas.Downscale,
        };
        context.AddContent(sharp, ContentExt.TexGz, baked.ReadArray<byte>());
        Add(typeof(BoxDef), room, AssetBundleMajor.CatBox, 0);
        foreach (RoomPiece piece in plan.Pieces)
        {
            AssetBundleMajor family = piece.IsTreasure ? AssetBundleMajor.TreasureOutline : AssetBundleMajor.InteriorOutline;
            Add(typeof(Mesh), $"{room}_{piece.Id}_Outline", family, piece.Index);
        }

        void Add(Type assetClass, string name, AssetBundleMajor family, int index) => context.Add(
            assetClass, name, writer => writer.Write(baked.ReadArray<byte>()),
            AssetHome.At(family, plan.Cat.Val(), (ushort)index));
    }

    /// <summary>The sharp picture's file, the stored room, and then the outline of each piece.</summary>
    static byte[] Make(RoomPlan plan, XElement svg)
    {
        var light = new PaperLight(Patch.RoomInDrawing);
        foreach (XElement element in svg.Descendants().ToList()) light.Apply(element);

        PaintedPiece[] pieces = [.. plan.Pieces.Select(piece => new PaintedPiece(piece))];
        var wall = Patch.PaintWall(plan.Wall);
        var sheet = new RoomAtlas(plan.Place, [wall, .. pieces.SelectMany(piece => piece.Patches)]);
        using var writer = new AssetWriter();
        writer.WriteArray<byte>(ContentArt.TexFileOf(sheet.Sharp, PixelFormat.Rgba8));
        writer.WriteArray<byte>(Stored(Assemble(plan, pieces, wall, sheet).Write));
        foreach (PaintedPiece piece in pieces) writer.WriteArray<byte>(Stored(PieceOutline.Of(piece).Write));
        return writer.ToArray();
    }

    static BoxDef Assemble(RoomPlan plan, PaintedPiece[] pieces, Patch wall, RoomAtlas sheet)
    {
        var depths = new RoomDepths(plan.Place, pieces);
        PaintedPiece[] interiors = ByIndex(isTreasure: false), treasures = ByIndex(isTreasure: true);
        return new()
        {
            CatType = plan.Cat,
            Atlas = new("", Stored(sheet.Plain.Write)),
            Wall = sheet.QuadOf(wall, Vector2.Zero),
            Interiors = [.. interiors.Select(piece => piece.ToDef(sheet, depths))],
            Treasures = [.. treasures.Select(piece => piece.ToDef(sheet, depths))],
            CatAnchors = RoomSeats.Of(interiors, treasures, depths),
            ChoreItemSlots = HidingPlaces.Of(interiors, pieces, depths),
        };

        PaintedPiece[] ByIndex(bool isTreasure) =>
            [.. pieces.Where(piece => piece.Plan.IsTreasure == isTreasure).OrderBy(piece => piece.Plan.Index)];
    }

    static byte[] Stored(Action<AssetWriter> write)
    {
        using var writer = new AssetWriter();
        write(writer);
        return writer.ToArray();
    }
}
