using Lanternloft.Text;

namespace Lanternloft.Tests.Text;

public class LangPackTests
{
    [Fact]
    public void A_pack_sorts_its_entries_and_starts_each_at_a_multiple_of_four()
    {
        byte[] bytes = LangPackFile.Write([((TextsetId)0x80000000, [9]), ((TextsetId)5, [1, 2, 3, 4, 5])]);

        Assert.Equal("4C504B32 02000000 05000000 00000080 1D000000 21000000 01020304 05000000 09".Replace(" ", ""), Convert.ToHexString(bytes));
        Assert.True(new LangPackFile(bytes).TryGet((TextsetId)0x80000000, out var entry));
        Assert.Equal([9], entry.ToArray());
        Assert.False(new LangPackFile(bytes).TryGet((TextsetId)6, out _));
        Assert.Throws<InvalidDataException>(() => new LangPackFile(bytes[1..]));
    }

    [Fact]
    public void A_line_is_found_by_its_id_and_a_missing_one_shows_as_its_number()
    {
        using var log = new LogCapture();
        var (texts, lids) = Textset.Write([(0x90000000, "Käse"), (7, "Cat"), (8, "")]);

        var textset = new Textset(texts, lids);

        Assert.Equal(["Cat", "", "Käse", "9"], [textset[7], textset[8], textset[0x90000000], textset[9]]);
        log.AssertOnly("Key not found: 9");
    }
}
