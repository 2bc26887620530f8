using System.Text;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Foundation;

public sealed class StringTests
{
    [Fact]
    public void Keys_are_split_at_their_first_separator()
    {
        Assert.Equal(("ab", "abcd", "cd:ef"), ("ab:cd".Head(':'), "abcd".Head(':'), "ab:cd:ef".Split2_Second(':')));
        Assert.Equal((12u, 34u), "12:34".Split2UInt(':'));
        Assert.Equal(7, "07x".ParseStartD2());
        var error = Assert.Throws<ArgumentException>(() => "abcd".Split2_Second(':'));
        Assert.Equal("Separator ':' not found in string: abcd", error.Message);
        Assert.Throws<ArgumentOutOfRangeException>(() => "1234".Split2UInt(':'));
    }

    [Theory]
    [InlineData("llo", 2, true)]
    [InlineData("llox", 2, false)]
    [InlineData("o", 9, false)]
    [InlineData("", 5, true)]
    public void A_prefix_is_tested_from_any_place(string prefix, int start, bool matches) =>
        Assert.Equal(matches, "hello".StartsWithOrd(prefix, start));

    [Theory]
    [InlineData("", "[]")]
    [InlineData("a,,b", "[a][][b]")]
    [InlineData(",a,", "[][a][]")]
    public void Every_separator_parts_two_pieces_and_nothing_is_allocated(string text, string pieces)
    {
        var seen = new StringBuilder();
        long allocated = Allocations.Of(() =>
        {
            seen.Clear();
            foreach (ReadOnlySpan<char> piece in text.SplitAsSpans(',')) seen.Append('[').Append(piece).Append(']');
        });

        Assert.Equal((pieces, 0), ($"{seen}", allocated));
    }

    [Fact]
    public void Builders_are_searched_edited_and_reused()
    {
        StringBuilder builder = SbPool.Rent("a-ab-abc");

        Assert.Equal((4, 5, -1), (builder.IndexOf('-', 2), builder.IndexOf("abc"), builder.IndexOf("cd")));
        Assert.Equal("aababc", SbPool.Return(builder.RemoveAll('-')));
        Assert.Same(builder, SbPool.Rent());
        Assert.Equal(0, builder.Length);
    }

    [Fact]
    public void Base64_for_addresses_keeps_its_padding() => Assert.Equal("Pj4-Pz8_YQ==", ">>>???a".ToBase64Url());
}
