/*
 * Checks the small numeric helpers: wrapping, approximate sine, bit packing, number texts,
 * hashing, flags, enumerations and directions. Each test calls pure or self-contained functions on
 * fixed inputs, chosen at the edges where signs, widths or limits matter, and needs no frame loop.
 */
using System.Text;

namespace Lanternloft.Tests.Foundation;

public sealed class NumberTests
{
    enum Signed : sbyte { Low = -3 }

    enum Unsigned : byte { High = 200 }

    enum Wide : uint;

    /// <summary>
    /// The result takes the sign of the length, unlike C#'s % operator: -7 with length 3 gives -7 +
    /// 9 = 2. Repeat is handed value - 1 and an offset of 1, so both calls must agree.
    /// </summary>
    [Theory]
    [InlineData(-1, 5, 4)]
    [InlineData(-6, 3, 0)]
    [InlineData(-7, 3, 2)]
    [InlineData(7, 3, 1)]
    public void Indices_wrap_in_both_directions(int value, int length, int wrapped) =>
        Assert.Equal((wrapped, wrapped), (Numeric.ModPositive(value, length), Numeric.Repeat(1, length, value - 1)));

    [Fact]
    public void The_quick_sine_stays_close_over_several_turns()
    {
        // Twenty radians are a little over three turns, so the range reduction is tested on both
        // sides of zero. X holds the cosine and Y the sine.
        for (float radians = -20; radians < 20; radians += 0.01f)
        {
            Vector2 direction = Numeric.SinCosApprox(radians);
            Assert.Equal(MathF.Cos(radians), direction.X, tolerance: 0.0012f);
            Assert.Equal(MathF.Sin(radians), direction.Y, tolerance: 0.0012f);
        }
    }

    /// <summary>
    /// Each fraction is clamped to 0..1 and takes 12 bits, x in the low ones and y times 4096. Two
    /// full ones make 4095 + 4095 × 4096 = 16,777,215, which a float still holds exactly.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 16_777_215)]
    [InlineData(0.5f, 0, 2048)]
    [InlineData(-1, 2, 4095 * 4096)]
    public void Two_fractions_fit_one_float(float x, float y, float packed) => Assert.Equal(packed, Numeric.PackUNorm12x2(x, y));

    [Fact]
    public void Halves_are_packed_with_the_high_one_first()
    {
        // The 2 must leave the high half alone, and -1 must keep its 32 bits without spreading
        // further.
        Assert.Equal(0xFFFF_FFFF_0000_0002, Numeric.PackU64(-1, 2));
        Assert.Equal((0xFFFE, 2), Numeric.PackU32(0xFFFE, 2).Split());
    }

    [Fact]
    public void Small_numbers_are_padded_and_their_texts_shared()
    {
        var builder = new StringBuilder("N____!");
        // Both writers overwrite four places from index 1, so the characters around them must
        // survive: "N____!" turns into "N0012!".
        12.D4(builder, 1);
        char[] digits = [.. "....."];
        Hex.To4(0xAB, digits, 1);

        Assert.Equal("7 42 100 -1", $"{7.Strm()} {42.Strm()} {100.Strm()} {(-1).Strm()}");
        Assert.Equal("05 007 N0012! .00ab 000000ff", $"{5.D2()} {7.D3()} {builder} {new string(digits)} {Hex.To8(255)}");
        Assert.Same(42.Strm(), 42.Strm());
    }

    [Fact]
    public void Both_widths_of_the_hash_agree_in_their_low_half()
    {
        // Hashing two parts in a row must equal hashing them joined. Carries in the
        // multiply-and-add only move upwards, so cutting the wide hash to 32 bits gives the narrow
        // one.
        ulong wide = Djb2.HashAscii("Lantern", "Lōft");

        Assert.Equal(193_485_963ul, Djb2.HashAscii("abc"));
        // Without bits above the low half, the comparison below would not show that anything is
        // cut off.
        Assert.True(wide > uint.MaxValue);
        Assert.Equal((uint)wide, Djb2.HashAscii32("LanternLōft"));
    }

    [Fact]
    public void Flags_tell_whether_they_changed()
    {
        bool flag = false;

        // All calls work on one flag, so their order matters. The plain forms return true when
        // they changed it, the OrElse forms when it already had the value.
        Assert.Equal([true, false, true], [flag.ToTrue(), flag.ToTrue(), flag.ToTrueOrElse()]);
        Assert.Equal([false, false, true], [flag.ToFalseOrElse(), flag.ToFalse(), flag.ToFalseOrElse()]);
    }

    [Fact]
    public void Enumerations_widen_by_the_sign_of_their_type()
    {
        // A byte of 200 must not turn into -56, and an sbyte of -3 must keep its sign.
        Assert.Equal((-3, 200), (Signed.Low.S32(), Unsigned.High.S32()));
        Assert.Equal((Signed.Low, Unsigned.High), (EnumUtils.FromS32<Signed>(-3), EnumUtils.FromS32<Unsigned>(200)));
        // The type decides, not the value: even 0 is refused for an enumeration over uint.
        Assert.Throws<ArgumentOutOfRangeException>(() => default(Wide).S32());
    }

    [Fact]
    public void Only_a_single_direction_has_a_step_and_a_letter()
    {
        Assert.Equal([new(-1, 0), new(1, 0), new(0, -1), new(0, 1)], "LRBT".Select(letter => DirUtils.Parse($"{letter}").Unit()));
        Assert.Throws<ArgumentOutOfRangeException>(() => (Dir.L | Dir.R).Letter());
        Assert.Throws<ArgumentOutOfRangeException>(() => DirUtils.Parse("l"));
    }
}
