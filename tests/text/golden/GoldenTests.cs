using Lanternloft.Text;

namespace Lanternloft.Tests.Text;

[Collection(typeof(SharedState))]
public sealed class ShippedGoldenTests
{
    static string Shipped => R.Load<RawAsset>(TextCoreGolden.BuiltInName)!.Text;

    [Fact]
    public void The_text_code_answers_what_was_worked_out_by_hand()
    {
        List<string> failures = Check(Shipped);
        Assert.True(failures is [], $"assets/files/{TextCoreGolden.BuiltInName}.txt: {string.Join('\n', failures)}");
    }

    [Theory]
    [InlineData("out 2 10 @7", "out 2 10 @3",
        """spec 2 str 10 (English): "cat\ncat cat cat" (threw ) → "cat cat\ncat cat" (threw )""")]
    [InlineData("throw 12 120", "# ", "(threw 0:DivideByZeroException)")]
    [InlineData("lang Danish", "# ", " lang records, where the core has ")]
    [InlineData("lang Danish ", "lang Danish 2 ", "lang Danish Header 2 → ")]
    [InlineData("\nshrink ", "\n# ", "no shrink records: a truncated golden")]
    [InlineData("=> 1 80 40 0 0 0", "=> 1 80 40 0 0 -0", "\n  → 1 80 40 0 0 0")]
    [InlineData("=> 5:E001", "=> 4:E001", "\n  → 5:E001")]
    [InlineData("=> 8 0 16 8", "=> 8 0 16 9", "\n  → 8 0 16 8 2.046875 0 2.0625 1")]
    [InlineData("cell E001 => 0.015625", "cell E001 => 0.5", "\n  → 0.015625 0 0.015625 1")]
    public void A_vector_that_differs_is_reported(string right, string wrong, string failure) =>
        Assert.Contains(Check(Shipped.Replace(right, wrong)), found => found.Contains(failure));

    static List<string> Check(string content)
    {
        List<string> failures = [];
        TextCoreGoldenRun.CheckAll(TextCoreGolden.Parse(content), new TextScratch(), failures);
        return failures;
    }
}

public sealed class GoldenTests
{
    [Theory]
    [InlineData(0.1f, "0.1")]
    [InlineData(1e-5f, "0.00001")]
    [InlineData(1200f, "1200")]
    [InlineData(-0f, "-0")]
    [InlineData(float.NegativeInfinity, "-Infinity")]
    [InlineData(float.Epsilon, "#00000001")]
    public void Floats_are_written_short_and_read_back_to_the_same_bits(float value, string written)
    {
        Assert.Equal(written, GoldenFloat.Write(value));
        Assert.True(GoldenFloat.SameBits(value, GoldenFloat.Parse(written)));
    }

    [Fact]
    public void A_quoted_text_stays_one_field_and_comes_back()
    {
        const string Text = "a \t\" \\\u00AD\uE001é";
        string[] fields = GoldenText.Tokenize($"x  {GoldenText.Quote(Text)} \"open end");

        Assert.Equal(["x", @"""a \t\"" \\\u00AD\uE001é""", "\"open end"], fields);
        Assert.Equal(Text, GoldenText.Unquote(fields[1]));
    }

    [Theory]
    [InlineData("foo", "golden line 1: unknown record 'foo'")]
    [InlineData("# head\n\nstr 1 English * \"\\q\"", "golden line 3: bad escape \\q in \"\\q\"")]
    [InlineData("str 1 English * bare", "golden line 1: not a quoted field: bare")]
    [InlineData("cell E000 -> 0 0 1 1", "golden line 1: expected '=>' at field 2, found '->'")]
    [InlineData("lang English one 1", "golden line 1: not a golden float: one")]
    public void A_wrong_line_is_named(string content, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => TextCoreGolden.Parse(content)).Message);

    [Fact]
    public void A_starred_string_runs_through_every_spec_and_no_spec_has_a_stage_twice()
    {
        var golden = TextCoreGolden.Parse("""
            spec 1 Header | Wrap 12 2 | QuestionizeMin3 8
            spec 2 Header Questionize QuestionizeMin3 8
            str 3 Korean * "a"
            str 4 Korean 2 "b"
            """);

        Assert.Equal(["Wrap 12 2", "QuestionizeMin3 8"], golden.Specs[0].Stages.Select(stage => $"{stage}"));
        Assert.Equal([(1, 3), (2, 3), (2, 4)], golden.Runs().Select(run => (run.Spec.Id, run.String.Id)));
        Assert.Throws<NotSupportedException>(() => TextCoreGoldenRun.SpecOf(golden.Specs[1], Lang.Korean));
    }

    [Fact]
    public void Parts_are_joined_once_all_have_come()
    {
        var parts = new TextCoreGoldenParts();
        parts.Put(1, 2, "of an earlier transfer");
        Assert.Equal([1, 2], (int[])[parts.Put(0, 3, "a"), parts.Put(2, 3, "c")]);
        Assert.Equal("parts 1 of 3 not sent", Assert.Throws<InvalidOperationException>(parts.Take).Message);
        Assert.Throws<ArgumentOutOfRangeException>(() => parts.Put(3, 3, ""));

        parts.Put(1, 3, "b");
        Assert.Equal("abc", parts.Take());
        Assert.Equal("no part sent", Assert.Throws<InvalidOperationException>(parts.Take).Message);
    }
}
