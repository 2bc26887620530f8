using Lanternloft.Wire;

namespace Lanternloft.Tests.Wire;

public sealed class CodecTests
{
    [Fact]
    public void Fields_follow_each_other_little_endian()
    {
        byte[] record = new DataWriter().Add(true).Add((ushort)2).Add(-3).Add(4ul).Add("").Add("aé").AddBlob([]).GetData();

        Assert.Equal(
            "01 0200 FDFFFFFF 0400000000000000 00000000 0300000061C3A9 0400000000000000".Replace(" ", ""),
            Convert.ToHexString(record));
    }

    [Theory]
    [InlineData(1, false, 0)]
    [InlineData(500, true, 0)]
    [InlineData(500, false, 500)]
    [InlineData(Blob.MostInflatedBytes, false, Blob.MostInflatedBytes)]
    [InlineData(Blob.MostInflatedBytes + 1, false, 0)]
    public void A_blob_is_compressed_where_that_helps_and_the_reader_would_inflate_it(int length, bool isNoise, int size)
    {
        var rng = new Rng(1);
        byte[] data = [.. Enumerable.Range(0, length).Select(at => isNoise ? (byte)rng.Bits() : (byte)(at % 7))];
        var reader = new DataReader(new DataWriter().AddBlob(data).GetData());

        Assert.Equal(data, reader.ReadBlob(out Blob packed));
        Assert.Equal((true, size), (reader.Finish(), packed.PrecompressionSize));
    }

    [Theory]
    [InlineData("04000000 09000000", null, false)]
    [InlineData("0400", "need 4 bytes, have 2, read=0, len=2", false)]
    [InlineData("03000000 00000000", "need -1 bytes, have 0, read=8, len=8", false)]
    [InlineData("00000080 00000000", "need -2147483652 bytes", false)]
    [InlineData("04000000 00000000 00", "trailing bytes", false)]
    [InlineData("05000000 01000400 00", "precompressionSize out of range: 262145", true)]
    [InlineData("05000000 FFFFFFFF 00", "precompressionSize out of range: -1", true)]
    [InlineData("05000000 09000000 00", "lzma decompress failed - dataLen=1, precompressionSize=9", true)]
    [InlineData("05000000 09000000 00 00", "lzma decompress failed", false)]
    public void The_first_fault_of_a_record_is_named(string hex, string? complaint, bool isOnlyContent)
    {
        var reader = new DataReader(Convert.FromHexString(hex.Replace(" ", "")));

        Assert.Empty(reader.ReadBlob());

        Assert.Equal((complaint is null, isOnlyContent), (reader.Finish(), reader.ContentFailure));
        Assert.StartsWith(complaint ?? "", reader.Complaint ?? "");
    }
}
