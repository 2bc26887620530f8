using Lanternloft.State;
using Lanternloft.Trials;

namespace Lanternloft.Tests.State;

public sealed class ExportedSaveTests
{
    readonly UserData _player = LateGamePlayer.Create();

    [Fact]
    public void The_text_brings_the_player_back_and_states_the_length_of_the_save()
    {
        string text = UserDataCompressor.CompressToBase64(_player);

        Assert.Equal(_player.Flat(), UserDataCompressor.DecompressFromBase64(text).Flat());
        Assert.Equal(_player.Flat().Length, BitConverter.ToInt64(Convert.FromBase64String(text), 5));
    }

    [Fact]
    public void A_stream_from_another_encoder_is_read()
    {
        const string Stream = "XQAAgAATAAAAAAAAAAAwiAhmVHOwIR7DM7v///2gQAA=";

        Assert.Equal("a cat, a cat, a cat"u8, UserDataCompressor.DecompressToBuffer(Convert.FromBase64String(Stream)));
    }

    [Theory]
    [InlineData(UserDataCompressor.MostBytes + 1)]
    [InlineData(-1)]
    public void An_impossible_length_is_refused(int length)
    {
        byte[] compressed = UserDataCompressor.Compress(_player);
        BitConverter.TryWriteBytes(compressed.AsSpan(5), length);

        Assert.ThrowsAny<ArgumentException>(() => UserDataCompressor.DecompressToBuffer(compressed));
    }

    [Fact]
    public void The_header_cannot_ask_for_a_huge_dictionary()
    {
        byte[] compressed = UserDataCompressor.Compress(_player);
        BitConverter.TryWriteBytes(compressed.AsSpan(1), 1 << 30);

        Assert.InRange(Allocations.Of(() => UserDataCompressor.DecompressToBuffer(compressed)), 0, 1 << 20);
    }

    [Fact]
    public void Text_that_is_cut_short_anywhere_is_an_error()
    {
        byte[] compressed = UserDataCompressor.Compress(_player);

        Assert.ThrowsAny<ArgumentException>(() => UserDataCompressor.DecompressFromBase64(""));
        Assert.Throws<FormatException>(() => UserDataCompressor.DecompressFromBase64("no save!"));
        for (int length = 13; length < compressed.Length; length += 7)
            Assert.Throws<InvalidDataException>(() => UserDataCompressor.DecompressToBuffer(compressed[..length]));
    }
}
