using Lanternloft.Trials;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class TextLayoutTests
{
    static readonly FontFace _latin = new("fonts/Fredoka_600SemiBold.ttf");
    static readonly FontFace _chinese = new("fonts/NotoSansSC_500Medium.ttf");

    readonly Font _font = new([_latin, _chinese], lineHeight: 1.25f);

    [Theory]
    [InlineData("a b\tc\nd", "####")]
    [InlineData("a\u200Bb\u00A0c\u3000", "#.#.#.")]
    [InlineData("\uE000\uE03F\uE040", "##.")]
    [InlineData("a\uE123猫😺", "#.#..")]
    [InlineData("<b>a</b><i><color=#FF000080>b</color></i><size=9>c</size><material=1>d</material><quad size=9/>", "####")]
    [InlineData("<\u200Bb>", "#.##")]
    [InlineData("</b><u>", "#######")]
    [InlineData("<<b>a", "##")]
    [InlineData("<size=x>", "########")]
    public void Every_visible_unit_has_one_quad_and_every_unit_a_place(string text, string inked)
    {
        TextLayout layout = Build(Request(text) with { RichText = true });

        Assert.Equal(inked, string.Concat(layout.Quads.ToArray().Select(quad => quad.Area.Width > 0 ? '#' : '.')));
        Assert.Equal(text.Length, layout.Chars.Length);
    }

    [Theory]
    [InlineData("fonts/Fredoka_600SemiBold.ttf")]
    [InlineData("fonts/Nunito_700Bold.ttf")]
    public void Pairs_that_would_gape_are_kerned_also_across_a_tag(string file)
    {
        var font = new Font([new FontFace(file)], lineHeight: 1);

        Assert.All(["To", "Wa", "r.", "AV"], pair =>
            Assert.InRange(Width(pair) - Width(pair[..1]) - Width(pair[1..]), -0.2, -0.01));
        Assert.Equal(2 * Width("n"), Width("nn"), tolerance: 0.005);
        Assert.Equal(Width("To"), Width("T<color=#FF0000>o</color>"));

        float Width(string text) => TextLayout.Measure(new TextRequest(text, font, Size: 1) { RichText = true }).X;
    }

    [Fact]
    public void Tags_style_only_what_they_enclose_and_only_in_rich_text()
    {
        const string Text = "H<color=#FF0000>H<size=80>H</size></color><b>H</b><i>H</i>H";
        TextQuad[] quads = Build(Request(Text) with { RichText = true, Color = new(0, 0, 255, 128) }).Quads.ToArray();

        Assert.Equal([0, 255, 255, 0, 0, 0], quads.Select(quad => (int)quad.Color.R));
        Assert.All(quads, quad => Assert.Equal(128, quad.Color.A));
        Assert.Equal([false, false, true, true, true, false], quads.Select(quad => quad.Area.Width > quads[0].Area.Width + 0.4f));
        Assert.Equal(Text.Length, Build(Request(Text)).Quads.Length);
    }

    [Theory]
    [InlineData("nn nn nn", "nn nn", "nn nn |nn")]
    [InlineData("nn\u200Bnn", "nnn", "nn\u200B|nn")]
    [InlineData("nnnnn", "nn", "nn|nn|n")]
    [InlineData("n\n\nn\n", "nnn", "n\n|\n|n\n|")]
    [InlineData("猫猫猫猫", "猫猫猫", "猫猫猫|猫")]
    [InlineData("猫猫猫。", "猫猫猫", "猫猫|猫。")]
    [InlineData("猫ソファ", "猫猫猫", "猫ソ|ファ")]
    [InlineData("猫“猫猫”", "猫“猫猫", "猫“猫|猫”")]
    [InlineData("nn <b>nn</b>", "nnn", "nn |<b>nn</b>")]
    public void Lines_break_where_a_reader_expects_it(string text, string asWideAs, string lines)
    {
        var box = new Vector2(TextLayout.Measure(Request(asWideAs)).X, 0);
        TextLayout layout = Build(Request(text) with { Extents = box, Wrap = true, RichText = true });

        int[] starts = [.. layout.Lines.ToArray().Select(line => line.FirstChar), text.Length];
        Assert.Equal(lines, string.Join('|', starts.Zip(starts.Skip(1), (from, to) => text[from..to])));
    }

    [Theory]
    [InlineData("nnn nnn nnn n", TextAnchor.UpperCenter, 8)]
    [InlineData("nnn nnn nnn n", TextAnchor.UpperLeft, 8)]
    [InlineData("nnn nnn nnn nnn", TextAnchor.UpperCenter, 8)]
    [InlineData("nnn nnn nnn nnn", TextAnchor.UpperLeft, 12)]
    public void Centred_lines_come_out_even_and_others_never_end_on_a_lone_short_word(string text, TextAnchor anchor, int second)
    {
        var box = new Vector2(TextLayout.Measure(Request("nnn nnn nnn")).X, 0);
        TextLayout layout = Build(Request(text) with { Extents = box, Wrap = true, Anchor = anchor });

        Assert.Equal([0, second], layout.Lines.ToArray().Select(line => line.FirstChar));
    }

    [Fact]
    public void The_preferred_size_ignores_wrapping_across_and_truncation_down()
    {
        TextRequest request = Request("nn nn nn") with { LineSpacing = 1.5f, ScaleFactor = 2 };
        TextLayout layout = Build(request with { Extents = new(60, 130), Wrap = true, Truncate = true });

        Assert.Equal(new Vector2(TextLayout.Measure(request).X, 2 * (75 + 75 + 50)), layout.PreferredSize);
        Assert.Equal([new TextLine(0, 260, 100), new TextLine(3, 110, 100)], layout.Lines.ToArray());
        Assert.Equal((6, 4, 80), (layout.VisibleCount, layout.Quads.Length, layout.FontSizeUsed));
    }

    [Theory]
    [InlineData(TextAnchor.UpperLeft, -100, 75, 0)]
    [InlineData(TextAnchor.MiddleCenter, 0, 50, 0.5f)]
    [InlineData(TextAnchor.LowerRight, 100, 25, 1)]
    public void Text_stands_at_its_anchor_counted_from_the_pivot(TextAnchor anchor, float x, float top, float shareLeftOfX)
    {
        TextLayout layout = Build(Request("\u3000") with { Anchor = anchor, Extents = new(200, 100), Pivot = new(0.5f, 0.25f) });

        Assert.Equal(new TextChar(new(x - 40 * shareLeftOfX, top), 40), layout.Chars[0]);
    }

    [Fact]
    public void Aligning_by_geometry_centres_the_ink()
    {
        TextRequest request = Request(" .") with { Anchor = TextAnchor.MiddleCenter };

        Assert.InRange(Build(request).Quads[0].Area.Center.Length(), 10, 20);
        Assert.InRange(Build(request with { AlignByGeometry = true }).Quads[0].Area.Center.Length(), 0, 0.5f);
    }

    [Theory]
    [InlineData("猫猫猫猫", false, 120, 500, 30)]
    [InlineData("猫猫猫猫", true, 120, 125, 50)]
    [InlineData("猫", false, 500, 500, 60)]
    [InlineData("猫猫猫猫", false, 5, 5, 10)]
    [InlineData("nnnnnnnn", true, 100, 500, 22)]
    public void Best_fit_takes_the_largest_size_that_cuts_no_word(string text, bool wrap, int width, int height, int size)
    {
        TextRequest request = Request(text) with { Extents = new(width, height), Wrap = wrap, MinSize = 10, MaxSize = 60 };

        Assert.Equal(size, Build(request with { BestFit = true }).FontSizeUsed);
    }

    [Fact]
    public void A_full_texture_is_packed_anew_and_older_layouts_find_their_glyphs_again()
    {
        TextLayout kept = Build(Request("L"));
        (Texture texture, long ink, int rebuilds) = (_font.Texture, InkUnder(kept.Quads[0]), 0);
        Font.Rebuilt += Rebuild;
        Build(Request(string.Concat(Enumerable.Range(0x4E00, 200).Select(unit => (char)unit))));
        Font.Rebuilt -= Rebuild;

        Assert.Equal(1, rebuilds);
        Assert.Same(texture, _font.Texture);
        Assert.InRange(InkUnder(kept.Quads[0]), ink * 0.99, ink * 1.01);

        void Rebuild(Font font) => rebuilds += font == _font && kept.Build(Request("L")) ? 1 : 0;
    }

    [Fact]
    public void Glyphs_that_nobody_shows_make_room_so_the_texture_does_not_grow()
    {
        var layout = new TextLayout();
        for (int unit = 0x4E00; unit < 0x5200; unit++)
            layout.Build(Request($"{(char)unit}"));

        Assert.Equal(1024, _font.Texture.Width);
        Assert.False(layout.Build(Request("")));
        Assert.True(layout.Quads.IsEmpty);
    }

    [Fact]
    public void Known_glyphs_are_laid_out_without_allocating_or_uploading()
    {
        TextLayout layout = Build(Request("<b>12</b> 34") with { RichText = true });
        layout.Build(Request("21 <b>34</b>") with { RichText = true });
        int version = _font.Texture.Version;

        Assert.Equal(0, Allocations.Of(() =>
        {
            layout.Build(Request("21 <b>34</b>") with { RichText = true });
            layout.Build(Request("43 <b>21</b>") with { RichText = true });
        }));
        Assert.Equal(version, _font.Texture.Version);
    }

    [Fact]
    public void A_missing_face_is_reported_once_and_only_when_a_letter_needs_it()
    {
        using var log = new LogCapture();
        var font = new Font([_latin, new("fonts/Lost.ttf"), _chinese], lineHeight: 1);

        Build(new TextRequest("cat", font, 40));
        Assert.Empty(log.Messages);

        Assert.All(Build(new TextRequest("小猫", font, 40)).Quads.ToArray(), quad => Assert.True(quad.Area.Width > 0));
        log.AssertOnly("Lost.ttf' is missing or damaged");
    }

    [Theory]
    [InlineData("$¢£¥€₩₫₹₺₽₴₱₪₦₸₡₲₵฿")]
    [InlineData("고양이ねこ猫貓")]
    [InlineData("łčőșğệКїΩ")]
    public void The_universal_font_writes_prices_and_all_our_languages(string text)
    {
        TextQuad[] quads = Build(new TextRequest(text, B.LoadSync<Font>(Address.UniversalFont), 40)).Quads.ToArray();

        Assert.Equal("", string.Concat(text.Where((_, i) => quads[i].Area.Width == 0)));
    }

    TextRequest Request(string text) => new(text, _font, Size: 40);

    static TextLayout Build(TextRequest request)
    {
        var layout = new TextLayout();
        Assert.True(layout.Build(request));
        return layout;
    }

    long InkUnder(TextQuad quad)
    {
        int side = _font.Texture.Width;
        long ink = 0;
        for (int y = (int)(quad.Uv.Y * side); y < quad.Uv.YMax * side; y++)
            for (int x = (int)(quad.Uv.X * side); x < quad.Uv.XMax * side; x++)
                ink += _font.Texture.Raw[y * side + x];
        Assert.NotEqual(0, ink);
        return ink;
    }
}
