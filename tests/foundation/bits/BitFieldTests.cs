using Lanternloft.Trials;

namespace Lanternloft.Tests.Foundation;

public sealed class BitFieldTests
{
    static readonly BitField32 _bits = (BitField32)0b10_0001_0010;

    [Theory]
    [InlineData(0u, -1, new int[0])]
    [InlineData(0b10_0001_0010u, 1, new[] { 1, 4, 9 })]
    [InlineData(0x8000_0000u, 31, new[] { 31 })]
    public void Members_come_in_ascending_order(uint word, int lowest, int[] members)
    {
        var bits = new BitField32(word);

        Assert.Equal(members, bits.ToArray());
        Assert.Equal(members, Enumerable.Range(0, 32).Where(index => bits[index]));
        Assert.Equal((lowest, members.Length), (bits.LSBIndex, bits.CountBits));
    }

    [Theory]
    [InlineData(-1, -1)]
    [InlineData(0, 1)]
    [InlineData(2, 9)]
    [InlineData(50, 9)]
    public void A_rank_past_the_end_gives_the_highest_member(int rank, int member) =>
        Assert.Equal(member, _bits.IndexOfITh(rank));

    [Theory]
    [InlineData(0, 0u)]
    [InlineData(5, 0b11111u)]
    [InlineData(32, uint.MaxValue)]
    public void Ones_fills_from_the_bottom(int count, uint word) => Assert.Equal(word, BitField32.Ones(count).GetValue());

    [Theory]
    [InlineData(0ul, 0)]
    [InlineData(0xFFFF_FFFFul, 32)]
    [InlineData(ulong.MaxValue, -1)]
    public void The_lowest_free_index_is_found_in_both_halves(ulong word, int index) =>
        Assert.Equal(index, new BitField64(word).LowestZeroIndex);

    [Fact]
    public void Fields_behave_as_sets()
    {
        BitField64 set = BitField64.Single(0) | BitField64.Single(3);
        set.Set(63);
        set.Unset(0);

        Assert.Equal("3,63", set.ToStringIndexJoined());
        Assert.True(set.Contains(default(BitField64)) && set.Contains(BitField64.Single(63)));
        Assert.False(BitField64.Single(63).Contains(set));
        Assert.Equal(new string('0', 30) + "10", $"{_bits & BitField32.Ones(4)}");
    }

    [Fact]
    public void Reading_a_field_allocates_nothing() => Assert.Equal(0, Allocations.Of(() =>
    {
        foreach (int member in _bits) _ = (_bits[member], _bits.IndexOfITh(member), _bits.Any(), _bits == default);
    }));

    [Fact]
    public void A_bit_is_held_until_its_last_holder_lets_go_and_a_wrong_release_changes_nothing()
    {
        using var log = new LogCapture();
        var counter = new BitCounter();
        counter.Set(0x21);
        counter.Set(0x20);

        Assert.Equal((false, 0x21u), (counter.Unset(0xE0), counter.Held));
        Assert.Equal((true, 0x20u), (counter.Unset(0x21), counter.Held));
        Assert.Equal((true, 0u), (counter.Unset(0x20), counter.Held));
        log.AssertOnly("E0: released more than held");
    }
}
