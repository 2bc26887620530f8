using Lanternloft.Text;

namespace Lanternloft.Tests.Text;

public class LangPackTests
{
    [Fact]
    public void A_pack_sorts_its_entries_and_starts_each_at_a_multiple_of_four()
    {
        byte[] bytes = LangPackFile.Write([((TextsetId)0x80000000, [9]), ((TextsetId)5, [1, 2, 3, 4, 5])]);

        Assert.Equal(Hex("4C504B32 02000000 05000000 00000080 1D000000 21000000 01020304 05000000 09"), bytes);
        Assert.True(new LangPackFile(bytes).TryGet((TextsetId)0x80000000, out var entry));
        Assert.Equal([9], entry.ToArray());
        Assert.False(new LangPackFile(bytes).TryGet((TextsetId)6, out _));
        Assert.Throws<InvalidDataException>(() => new LangPackFile(bytes[1..]));
        Assert.Throws<InvalidDataException>(() => new LangPackFile(bytes[..^1]));
        Assert.Throws<InvalidDataException>(() => new LangPackFile(Hex("4C504B32 FFFFFFFF")));
    }

    [Fact]
    public void A_line_is_found_by_its_id_and_a_missing_one_shows_as_its_number()
    {
        using var log = new LogCapture();

        var textset = new Textset(new(TextArray.Write(["Cat", "", "Käse"])), new(TextLidArray.Write([7, 8, 0x90000000])));

        Assert.Equal(["Cat", "", "Käse", "9"], [textset[7], textset[8], textset[0x90000000], textset[9]]);
        log.AssertOnly("Key not found: 9");
    }

    [Fact]
    public void A_textset_lies_as_a_table_of_starts_before_its_strings()
    {
        Assert.Equal(Hex("02000000 0C000000 0E000000 616263"), TextArray.Write(["ab", "c"]));
        Assert.Equal(Hex("07000000 09000000"), TextLidArray.Write([7, 9]));
    }

    [Fact]
    public void A_line_that_a_language_lacks_shows_as_an_error()
    {
        using var log = new LogCapture();

        Assert.Equal("ERROR:0", new Textset(new(Hex("")), new(Hex("07000000")))[7]);
        Assert.Collection(
            log.Messages,
            first => Assert.Contains("Parse: content is null or empty", first),
            second => Assert.Contains("Index out of range: 0", second));
    }

    [Theory]
    [InlineData("02000000")]
    [InlineData("FFFFFF7F 08000000")]
    [InlineData("FFFFFFFF")]
    [InlineData("01000000 00000000 61")]
    [InlineData("01000000 FF000000 61")]
    [InlineData("02000000 0D000000 0C000000 61")]
    [InlineData("01000000 FFFFFFFF 61")]
    public void A_damaged_textset_is_refused_before_anything_is_made_for_it(string texts) =>
        Assert.Throws<ArgumentOutOfRangeException>(() => new TextArray(Hex(texts)));

    [Fact]
    public void A_reader_names_the_pack_that_lacks_a_textset_and_refuses_a_missing_file()
    {
        using var folder = new TempFolder();
        string root = Directory.CreateDirectory(folder["packs"]).FullName;
        var id = (TextsetId)0x0a70b814;
        File.WriteAllBytes(LangPackReader.PackPath(root, "EN"), LangPackFile.Write([(id, TextArray.Write([]))]));
        File.WriteAllBytes(LangPackReader.PackPath(root, "K"), LangPackFile.Write([]));

        var error = Assert.Throws<KeyNotFoundException>(() => new LangPackReader(root, "EN").ReadTextset(id));

        Assert.Equal("K.bin holds no 0a70b814", error.Message);
        Assert.Throws<InvalidDataException>(() => new LangPackReader(root, "FR").ReadTextset(id));
    }

    static byte[] Hex(string words) => Convert.FromHexString(words.Replace(" ", ""));
}
