using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class ArtTests : IDisposable
{
    const string Square = """<rect x="10" y="10" width="76" height="76" fill="Grey" """;

    static readonly Color32 _grey = new(128, 128, 128), _red = new(255, 0, 0);
    static readonly Color32 _shaded = new(119, 112, 118), _lit = new(176, 174, 164);

    readonly TestBake _bake = new TestBake(new ArtStep()).Write("colors.txt", "Grey 808080\nRed FF0000\nGhost Red/50");

    public void Dispose() => _bake.Dispose();

    [Theory]
    [InlineData(Square + """class="paper"/>""", 4, 6)]
    [InlineData(Square + """class="paper big"/>""", 6, 9)]
    [InlineData(Square + """class="paper" rims="3 2"/>""", 2, 3)]
    [InlineData(Square + """class="paper" transform="rotate(90 48 48)"/>""", 4, 6)]
    [InlineData("""<g transform="translate(96) scale(-2 2)" fill="Grey"><path class="paper" d="M5 5H43V43H5Z"/></g>""", 4, 6)]
    [InlineData("""<path class="paper" d="M10 48H86" fill="none" stroke="Grey" stroke-width="76"/>""", 4, 6)]
    public void Paper_is_lit_from_the_upper_left(string shape, int lightWidth, int shadeWidth)
    {
        var sprite = Draw(shape);

        for (int i = 10; i < 86; i++)
        {
            var expected = i < 10 + lightWidth ? _lit : i >= 86 - shadeWidth ? _shaded : _grey;
            AssertNear(expected, At(sprite, i, 48));
            AssertNear(expected, At(sprite, 48, i));
        }
        Assert.Equal((0, 0), (At(sprite, 9, 48).A, At(sprite, 86, 48).A));
    }

    [Fact]
    public void An_icon_has_one_shade_that_is_deeper_below_than_beside()
    {
        var sprite = Draw(Square + """class="icon" shade="Red"/>""");

        Assert.Equal([_grey, _grey, _red], [At(sprite, 10, 10), At(sprite, 82, 48), At(sprite, 83, 48)]);
        Assert.Equal([_grey, _red], [At(sprite, 48, 79), At(sprite, 48, 80)]);
    }

    [Fact]
    public void Decoration_is_cut_to_its_form_and_lies_under_the_light()
    {
        var sprite = Draw($"""<g class="paper">{Square}/><rect y="40" width="96" height="16" fill="Red"/></g>""");

        Assert.Equal((0, _red), (At(sprite, 5, 48).A, At(sprite, 48, 48)));
        AssertNear(new(255, 94, 85), At(sprite, 11, 48));
    }

    [Fact]
    public void Pivot_border_and_scale_reach_the_sprite()
    {
        _bake.Write("art/Sofa.svg", """<svg viewBox="-25 -90 100 90" scale="2" pivot="origin" border="1 2 3 4"/>""").Bake();

        var sofa = _bake.Load<Sprite>("Sofa");

        Assert.Equal((new Vector2(200, 180), new Vector2(50, 0)), (sofa.PixelRect.Size, sofa.Pivot));
        Assert.Equal((new Vector4(2, 4, 6, 8), 200), (sofa.Border, sofa.PixelsPerUnit));
    }

    [Fact]
    public void Sprites_of_a_folder_share_an_atlas_in_which_none_touches_another()
    {
        var colors = Enumerable.Range(1, 20).ToDictionary(i => i, i => new Color32((byte)(i * 10), 0, 0));
        foreach (var (i, color) in colors)
            _bake.Write($"art/set/S{i}.svg",
                $"""<svg viewBox="0 0 {i * 3} {64 - i}"><rect width="99" height="99" fill="{color}"/></svg>""");
        _bake.Bake();

        foreach (var (i, color) in colors)
        {
            var sprite = _bake.Load<Sprite>($"S{i}");
            Assert.Same(_bake.Load<Texture>("art/set"), sprite.Texture);
            Assert.Equal([color, color], [At(sprite, -8, -8), At(sprite, i * 3 + 7, 64 - i + 7)]);
        }
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(4, false)]
    public void Tall_pictures_may_take_the_full_width_of_a_sheet(int count, bool fit) =>
        Assert.Equal(fit, Atlas.Pack([.. Enumerable.Repeat(new Picture(1100, 2050), count)]) is not null);

    [Theory]
    [InlineData("art/ui/Dot.svg", 255, 255)]
    [InlineData("art/ui-premult/Dot.svg", 128, 0)]
    [InlineData("art/ui/Dot-premult.svg", 128, 0)]
    public void Straight_art_bleeds_its_colour_and_premultiplied_art_does_not(string path, byte inside, byte outside)
    {
        _bake.Write(path, """<svg viewBox="0 0 32 32"><circle cx="16" cy="16" r="8" fill="Ghost"/></svg>""").Bake();

        var dot = _bake.Load<Sprite>(Path.GetFileNameWithoutExtension(path));

        AssertNear(new(inside, 0, 0, 128), At(dot, 16, 16));
        AssertNear(new(outside, 0, 0, 0), At(dot, 0, 0));
        Assert.Equal(outside == 0, dot.Texture.IsPremultiplied);
    }

    [Fact]
    public void A_pattern_is_a_texture_of_its_own()
    {
        _bake.Write("art/Dots.svg", """<svg viewBox="0 0 30 20" bake="texture" wrap="repeat"/>""").Bake();

        var dots = _bake.Load<Texture>("Dots");

        Assert.Equal((30, 20, TextureWrap.Repeat), (dots.Width, dots.Height, dots.Wrap));
    }

    [Fact]
    public void A_new_file_or_a_changed_colour_remakes_the_atlas()
    {
        Draw(Square + "/>");

        Assert.Equal(1, _bake.Write("art/Other.svg", """<svg viewBox="0 0 8 8"/>""").Bake());
        Assert.Equal(1, _bake.Write("colors.txt", "Grey FF0000").Bake());
        Assert.Equal(_red, At(_bake.Load<Sprite>("Art"), 48, 48));
    }

    [Theory]
    [InlineData("", """<rect fill="Gray"/>""", "2: There is no colour 'Gray'. Did you mean 'Grey'?")]
    [InlineData("", """<rect class="papre"/>""", "2: There is no class 'papre'. Did you mean 'paper'?")]
    [InlineData("", """<elipse/>""", "2: There is no element for art 'elipse'. Did you mean 'ellipse'?")]
    [InlineData("", """<g id="lid" clip-path="url(#lit)"/>""", "2: There is no id 'lit'. Did you mean 'lid'?")]
    [InlineData("""parts="only" """, """<rect id="lid" width="9" height="9" mask="url(#lit)"/>""", "2: There is no id 'lit'.")]
    [InlineData("", """<use id="lid" href="Other.svg#lid"/>""", "2: Art can refer only to its own elements")]
    [InlineData("", """<rect style="fill:Grey"/>""", "2: Write each value as an attribute")]
    [InlineData("", """<rect fill="#red"/>""", "2: There is no colour '#red'.")]
    [InlineData("", """<path class="paper" d="M0 0 Q1"/>""", "2: The path cannot be read.")]
    [InlineData("", """<g class="paper"/>""", "2: Light needs a shape")]
    [InlineData("", """<rect></g>""", "2: The 'rect' start tag")]
    [InlineData("""boder="4" """, "", "1: There is no setting 'boder'. Did you mean 'border'?")]
    [InlineData("""border="50" """, "", "1: The borders")]
    [InlineData("""pivot="1" """, "", "1: 'pivot' takes 2 numbers, not 1.")]
    [InlineData("""bake="lone" """, "", "1: 'bake' is one of atlas, alone, texture. Did you mean 'alone'?")]
    [InlineData("""scale="1000" """, "", "1: A picture has 1 to 4096 pixels a side")]
    public void A_slip_is_told_with_its_line(string settings, string content, string expected)
    {
        _bake.Write("art/Art.svg", $"<svg viewBox='0 0 96 96' {settings}>\n{content}</svg>");

        Assert.StartsWith($"art/Art.svg:{expected}", Assert.Single(_bake.Problems()));
    }

    Sprite Draw(string content)
    {
        _bake.Write("art/Art.svg", $"""<svg viewBox="0 0 96 96">{content}</svg>""").Bake();
        return _bake.Load<Sprite>("Art");
    }

    /// <summary>Counted from the top left, as in the drawing.</summary>
    static Color32 At(Sprite sprite, int x, int y) =>
        sprite.Texture.Pixels[((int)sprite.PixelRect.Max.Y - 1 - y) * sprite.Texture.Width + (int)sprite.PixelRect.Min.X + x];

    static void AssertNear(Color32 expected, Color32 actual)
    {
        int[] gaps = [expected.R - actual.R, expected.G - actual.G, expected.B - actual.B, expected.A - actual.A];
        Assert.True(gaps.All(gap => Math.Abs(gap) <= 2), $"Expected {expected}, found {actual}.");
    }
}
