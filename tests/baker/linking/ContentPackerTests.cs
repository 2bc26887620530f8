using System.Text;
using Lanternloft.Baker;
using Lanternloft.Content;
using Lanternloft.Downloads;
using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Tests.Baker;

public sealed class ContentPackerTests
{
    static readonly ContentSlot _photo = TreasurePhotoFiles.SlotOf(TreasureKey.Unflat(701));
    static readonly ContentSlot _badge = LangContentFiles.IosBadgeSlot(Lang.German);
    static readonly ContentSlot _tune = new(ContentGroup.Tunes, "Waltz");
    static readonly ContentSlot _atlas = _photo with { Name = "Z", Format = PixelFormat.Rgba8, Downscale = 2 };

    [Fact]
    public void Files_of_several_jobs_are_packed_and_listed_in_order_also_when_the_jobs_are_remembered()
    {
        using var bake = new TestBake(new Step(
            (_tune, ContentExt.Ogg, "tune"), (_badge, ContentExt.AstcGz, "badge"), (_photo, ContentExt.AstcGz, "photo"),
            (_atlas, ContentExt.TexGz, "atlas"), (_tune with { Name = "Waltz2" }, ContentExt.Ogg, "tune")));
        bake.Bake();
        Directory.Delete(Path.Combine(bake.Baked, ShippedContent.PackFolder), recursive: true);
        Assert.Equal(0, bake.Bake());

        var manifest = bake.Load<ContentManifest>(nameof(ContentManifest));

        Assert.Equal(["atlasphoto", "tune"], manifest.Files.Select(TextOf));
        Assert.Equal(["atlas", "photo"], manifest.Files[0].Members!.Select(TextOf));
        Assert.Equal("badge", TextOf(manifest.Find(_badge)!.Value));
        Assert.Null(manifest.Find(PremiumCatPictureFiles.SlotOf(CatType.Normal)));
        Assert.Equal([new DownloadedTexture("Z", PixelFormat.Rgba8, 2, manifest.Files[0].Members![0])], manifest.Textures);

        string TextOf(ContentFile file) => File.ReadAllText(Path.Combine(bake.Baked, ShippedContent.PathOf(file)));
    }

    [Fact]
    public void A_name_can_be_given_once()
    {
        using var bake = new TestBake(new Step((_tune, ContentExt.Ogg, "one"), (_tune, ContentExt.Ogg, "other")));

        Assert.EndsWith("Two content files are named 'Waltz'.", Assert.Single(bake.Problems()));
    }

    sealed class Step(params (ContentSlot Slot, ContentExt Ext, string Text)[] files) : IBakeStep
    {
        public IEnumerable<BakeJob> Plan(SourceTree sources) => files.Select((file, i) =>
            new BakeJob($"{i}", context => context.AddContent(file.Slot, file.Ext, Encoding.UTF8.GetBytes(file.Text))));
    }
}
