namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class ShippedAssetTests
{
    [Fact]
    public void Everything_that_was_baked_can_be_loaded()
    {
        using var frames = new Frames();
        using var log = new LogCapture();

        foreach (var id in ResourceCatalog.Load(Paths.CatalogPath).IndexToId)
        {
            var pack = BundlePack.Open(Paths.GetAssetBundleLoadPath(id));
            foreach (string entry in pack.EntryNames) pack.Load<Asset>(entry);
            LoadedPictures.Trim();
        }

        Assert.NotNull(BuiltIn.WorldCamera!.Root.Get<Camera>());
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void Every_name_that_code_knows_has_its_asset() =>
        Assert.DoesNotContain(Enum.GetValues<Address>(), address => !B.Exists(address));
}
