/*
 * Checks the typed preference cells: how they cache, convert and encode values, and what they do
 * with damaged ones. A cell is obtained from a store by key; the tests write raw values through
 * the store to go behind a cell's back, or read them to see what a cell wrote. xUnit makes a new
 * instance for each test, so each starts with an empty TransientPref and the one shared key is
 * free.
 */
using Lanternloft.Trials;

namespace Lanternloft.Tests.Foundation;

public sealed class PrefTests
{
    const string Key = "Key";

    readonly TransientPref _store = new();

    [Fact]
    public void A_cell_asks_the_store_once_and_tells_it_only_of_changes()
    {
        PrefS32 cell = _store.S32(Key, 3);
        Assert.Equal((3, false), (cell.Value, cell.HasKey()));

        _store.Set(Key, 9);
        // The cell still remembers 3 and sees no change, so nothing is written and the store keeps
        // the 9.
        cell.Value = 3;
        Assert.Equal((3, 9), (cell.Value, _store.Get(Key, 0)));

        cell.Value = 4;
        Assert.Equal(4, _store.Get(Key, 0));

        cell.Delete();
        Assert.Equal((3, false), (cell.Value, cell.HasKey()));
    }

    [Fact]
    public void Only_a_stored_one_is_true()
    {
        _store.Set(Key, 2);
        PrefBool cell = _store.Bool(Key, defaultValue: true);

        // The stored 2 reads as false despite the default of true. Evaluated from left to right,
        // Off finds nothing to change, Toggle makes it true, and On again finds nothing to change.
        Assert.Equal([false, false, true, false], [cell, cell.Off(), cell.Toggle(), cell.On()]);
        Assert.Equal(1, _store.Get(Key, 0));
    }

    [Fact]
    public void A_value_of_the_other_kind_reads_as_the_default()
    {
        _store.Set(Key, 1);
        // The text replaces the number under the same key, so a cell that looks for a number finds
        // none.
        _store.Set(Key, "text");

        Assert.Equal(Dir.T, _store.Enum(Key, Dir.T).Value);
    }

    [Fact]
    public void An_unsigned_number_is_stored_with_the_same_bits()
    {
        _store.U32(Key).Value = uint.MaxValue;

        Assert.Equal((-1, uint.MaxValue), (_store.Get(Key, 0), _store.U32(Key).Value));
    }

    [Fact]
    public void A_time_is_only_extended_forwards()
    {
        PrefTime cell = _store.Time(Key);
        // Three billion is more than an int can hold, so the time must be stored in a wider form.
        cell.ExtendTo(new StandardTime(3_000_000_000));
        cell.ExtendTo(StandardTime.LongAgo);

        Assert.Equal(3_000_000_000, _store.Time(Key).Value.Val);
    }

    /// <summary>
    /// Each character carries 13 bits, lowest first, counted from U+AC00. So 8192 = 2^13 is a zero
    /// digit followed by a one. The largest value fills four characters and leaves 12 bits for the
    /// fifth, U+BBFF. Zero is stored as an empty text, not as a missing key.
    /// </summary>
    [Theory]
    [InlineData(0ul, "")]
    [InlineData(1ul, "\uAC01")]
    [InlineData(8192ul, "\uAC00\uAC01")]
    [InlineData(ulong.MaxValue, "\uCBFF\uCBFF\uCBFF\uCBFF\uBBFF")]
    public void Wide_numbers_are_stored_as_short_texts(ulong value, string text)
    {
        _store.U64(Key).Value = value;

        Assert.Equal((text, value), (_store.Get(Key, "absent"), _store.U64(Key).Value));
    }

    [Fact]
    public void A_damaged_wide_number_is_logged_and_reads_as_zero()
    {
        using var log = new LogCapture();
        _store.Set(Key, "\uAC01x");

        // The valid first character alone would read as 1; one bad character discards the whole
        // number.
        Assert.Equal(0ul, _store.U64(Key).Value);
        Assert.EndsWith("Failed to decode value for key: Key", log.Messages[^1]);
    }

    [Fact]
    public void A_list_skips_a_damaged_piece_and_is_written_when_it_changes()
    {
        using var log = new LogCapture();
        _store.Set(Key, "5;x;7");
        PrefListU32 list = _store.ListU32(Key);

        // Removing an absent 6 changes nothing, so the text keeps its damaged piece.
        Assert.Equal((false, "5;x;7"), (list.Remove(6), $"{list}"));
        list.Add(5);
        // The list was 5, 7, 5; Remove takes only the first 5, and the rewritten text no longer
        // has the x.
        Assert.Equal((true, "7;5"), (list.Remove(5), $"{list}"));
        list.Assign([]);
        Assert.False(_store.HasKey(Key));
        log.AssertOnly("key=Key, token=x");
    }

    [Fact]
    public void Reading_a_preference_allocates_nothing()
    {
        // The cells are made before the measurement, so only the reads are counted.
        var (flag, choice, text, list) = (_store.Bool("a"), _store.Enum("b", Dir.L), _store.Str("c"), _store.ListU32("d"));

        Assert.Equal(0, Allocations.Of(() => _ = (flag.Value, choice.Value, text.Value, list.Contains(1))));
    }
}
