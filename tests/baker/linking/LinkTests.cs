using System.IO.Compression;
using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class LinkTests : IDisposable
{
    readonly TestBake _bake = new(new Note.Step(), new PlainFileStep(), new PreloadStep());

    public void Dispose() => _bake.Dispose();

    [Theory]
    [InlineData("b/Cup.note", "# about the cup\nblue Taepot", "b/Cup.note:2: There is no Note 'Taepot'. Did you mean 'Teapot'?")]
    [InlineData("b/Cup.note", "blue menu", "b/Cup.note:1: 'menu' is a RawAsset, not a Note.")]
    [InlineData("b/Teapot.note", "red", "b/Teapot.note:1: The name 'Teapot' is already taken by a/Teapot.note:1.")]
    [InlineData("b/TeappS.note", "red", "b/TeappS.note:1: 'TeappS' has the same address as 'Teapot'; change one of them.")]
    [InlineData("a/Lid.note", "red Teapot", "a/Lid.note:1: These refer to each other in a circle: Lid > Teapot > Lid.")]
    [InlineData("a/Lid.note", "broken", "a/Lid.note:1: It is broken.")]
    [InlineData("locations.txt", "Lid Gifts 0 1", "locations.txt:1: There is no bundle family 'Gifts'. Did you mean 'Gift'?")]
    [InlineData("locations.txt", "Lit Gift 0 1", "locations.txt:1: There is no Asset 'Lit'. Did you mean 'Lid'?")]
    [InlineData("locations.txt", "Lid Gift 0 1\nTeapot Gift 0 1", "a/Teapot.note:1: 'Teapot' has the same location as 'Lid'")]
    [InlineData("preload.txt", "Lid 7\nTeapot 7", "preload.txt:2: The key 7 is already taken by 'Lid'.")]
    public void A_mistake_is_told_once_with_its_place(string path, string text, string expected)
    {
        _bake.Write("a/Teapot.note", "white Lid").Write("a/Lid.note", "round").Write("files/menu.txt", "tea");

        Assert.StartsWith(expected, Assert.Single(_bake.Write(path, text).Problems()));
    }

    [Fact]
    public void All_mistakes_of_a_run_are_listed_by_file()
    {
        _bake.Write("B.note", "broken").Write("A.note", "x Nothing").Write("C.note", "broken");

        Assert.Equal(["A.note", "B.note", "C.note"], _bake.Run().Problems.Select(problem => problem.Place.File));
    }

    [Fact]
    public void The_catalogue_lists_indirect_dependencies_in_its_fixed_layout()
    {
        _bake.Write("Tower.note", "a Gift").Write("Gift.note", "b Bow").Write("builtin/Bow.note", "c");
        _bake.Write("locations.txt", "Gift Gift 1 17").Bake();

        string expected = "0300 0100"             // three bundles, one address
            + "36F0 2D0E"                         // the address of Tower
            + "1C00 0000 1C00 0200 2000 0100"     // where each bundle's dependencies lie, and how many
            + "0100"                              // Tower's bundle
            + "0000 0504 010C"                    // the bundle ids
            + "0000 0200 0000";                   // the dependency lists
        byte[] catalog = File.ReadAllBytes(Path.Combine(_bake.Baked, "aa/catalog.bin"));
        Assert.Equal(expected.Replace(" ", ""), Convert.ToHexString(catalog));

        using var gifts = ZipFile.OpenRead(Path.Combine(_bake.Baked, "aa/0c01.bundle"));
        var entry = Assert.Single(gifts.Entries);
        Assert.Equal(("17", entry.Length), (entry.Name, entry.CompressedLength));
    }

    [Theory]
    [InlineData("ivory", "Ivory")]
    [InlineData("Hnoey", "Honey")]
    [InlineData("HoneyShad", "HoneyShade")]
    [InlineData("Turquoise", null)]
    public void The_nearest_name_is_offered_only_when_it_is_near(string wrong, string? expected) =>
        Assert.Equal(expected, NearestName.Find(wrong, ["Honey", "HoneyShade", "Ivory"]));
}
