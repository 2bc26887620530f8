using Lanternloft.Lines;
using Lanternloft.Text;
using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.Text;

public sealed class LTextTests : LabelFixture
{
    static TextForm Title => TK(Sample.Title);

    [Fact]
    public void A_new_language_reaches_forms_fonts_and_hidden_labels_but_not_markup_or_a_pinned_font()
    {
        LText shown = Label(900, 90, new { text = Title }), hidden = Label(900, 90, new { text = Title });
        LText marked = Label(900, 90), pinned = Label(900, 90, new { text = Title });
        marked.SetMarkup("<b>Miso</b>");
        pinned.PinLang(Lang.English);
        Stage.Step();
        Texture english = shown.Renderer.Texture!;
        hidden.SceneObject.SetActive(false);

        Speak(Lang.Japanese);
        hidden.SceneObject.SetActive(true);
        Stage.Step();

        Assert.Equal([9, 9, 4, 9], new[] { shown, hidden, marked, pinned }.Select(QuadCount));
        Assert.Equal([false, false, true], new[] { shown, hidden, pinned }.Select(label => label.Renderer.Texture == english));
    }

    [Fact]
    public void What_a_player_typed_opens_no_tag()
    {
        LText label = Label(900, 90);
        label.SetLiteral("<size=400>Bo</size>");
        Stage.Step();

        Assert.Equal("<size=400>Bo</size>", label.ShownText);
    }

    [Fact]
    public void A_counter_allocates_nothing_and_the_same_text_again_rebuilds_nothing()
    {
        LText counter = Label(900, 90, new { text = TextForm.Formatted(TK(Sample.Plural), 0) });
        int count = 1_234_567_890;
        Assert.Equal(0, Allocations.Of(() =>
        {
            counter.SetTextVar(++count);
            counter.Rebuild();
        }));
        Assert.Equal($"{count} cats are asleep", counter.ShownText);

        Stage.Step();
        int rebuilds = UIRebuildQueue.RebuildCount;
        counter.SetTextVar(count);
        Stage.Step();
        Assert.Equal(rebuilds, UIRebuildQueue.RebuildCount);
    }

    [Fact]
    public void A_swatch_colours_the_text_until_code_does_and_another_colours_bold_words()
    {
        LText label = Label(900, 90, new { swatch = TextSwatchId.OnDark, emphasisSwatch = TextSwatchId.Ink });
        label.SetMarkup("a<b>b</b>");
        Assert.Equal(Color.White, label.color);
        Assert.Equal("a<color=#6B432C>b</color>", label.ResolveTextToRender().ToString());

        label.color = Color.Black;
        Assert.Equal(Color.Black, label.SceneObject.Clone(label.Node.Parent).Get<LText>()!.color);
        Assert.All(Enum.GetValues<TextSwatchId>()[1..], id => Assert.Equal(NameHash.Of($"{id}"), (uint)id));
        Assert.Equal(Enum.GetValues<TextSwatchId>()[1..], TextStylesProvider.Get().Swatches.Select(swatch => swatch.Id));
    }

    [Fact]
    public void Companions_change_the_words_while_they_are_enabled_and_follow_the_language()
    {
        LText label = Label(900, 90, new { text = TextForm.Var(TextUsage.Identity, 1) });
        var day = label.SceneObject.Add<TextFormModifier_OneDay>();
        Set(label.SceneObject.Add<TextModifier_AddTextWithTextKey>(), new { suffix = TK(Sample.Button), joiner = " / " });
        Assert.Equal("86400 / Come on in", label.ShownText);

        day.Enabled = false;
        Assert.Equal("1 / Come on in", label.ShownText);
        Speak(Lang.German);
        Assert.Equal("1 / Hereinspaziert", label.ShownText);

        using var log = new LogCapture();
        label.SceneObject.Add<TextFormModifier_Fixed>().SetText("fixed");
        Assert.Equal("fixed / Hereinspaziert", label.ShownText);
        log.AssertOnly("will override the TextForm");
    }

    [Fact]
    public void A_stage_or_an_affix_that_fails_is_logged_and_the_rest_is_shown()
    {
        using var log = new LogCapture();
        LText label = Label(900, 90, new { @break = TextBreakPolicy.Balance, maxLines = (byte)2, lineChars = (byte)0 });
        label.SceneObject.Add<TextModifier_AddTextWithTextKey>();
        label.SetLiteral("Miso");
        label.Mask = TextMaskKind.Questionize;

        Assert.Equal("????", label.ShownText);
        Assert.Contains("Exception occurred while affixing text: Miso", log.Messages[0]);
        Assert.Contains("Exception occurred while modifying text: Miso", log.Messages[2]);
    }

    [Theory]
    [InlineData(150, 1)]
    [InlineData(126, 1)]
    [InlineData(60, 0.5f)]
    public void Shrinking_closes_the_gaps_between_lines_before_it_scales(float height, float scale)
    {
        // Three lines of 40 are 152 high, and 120 with their gaps closed.
        LText label = Label(900, height, new { role = TypeRole.Body, size = 40, alignment = TextAnchor.UpperLeft });
        label.SetLiteral("H\nH\nH");
        var shrinker = label.SceneObject.Add<MeshShrinkToFit>();
        Stage.Step();

        Assert.Equal(40 * scale, label.DrawnFontSize, tolerance: 0.01);
        Assert.Equal(1 / scale, label.Fill!.Value, tolerance: 0.01);
        Assert.Equal(height - 40 * scale, Quad(label, 0).Y - Quad(label, 2).Y, tolerance: 0.01);
        Assert.InRange(Quad(label, 0).YMax, height / 2 - 6, height / 2 + 3);

        SceneObject rule = Stage.Add<UISolid>(900, 2).SceneObject;
        float[] rules =
            [.. Underliner.InstantiateLines(label, rule, label.Node.Parent!).Select(line => line.Node.LocalPosition.Y)];
        Assert.Equal((3, -height / 2 + Underliner.OffsetFor(Lang.English)), (rules.Length, MathF.Round(rules[2])));

        shrinker.Enabled = false;
        Assert.Equal((1, false), (shrinker.Scale, shrinker.Measured));
    }

    [Fact]
    public void A_balanced_label_breaks_anew_when_its_box_changes_unless_a_layout_sizes_it_by_its_text()
    {
        LText label = Label(900, 200, new { text = Title, @break = TextBreakPolicy.Balance, maxLines = (byte)3 });
        label.SceneObject.Add<MeshShrinkToFit>();
        Assert.Equal("A Tower Full of Cats", label.ShownText);

        label.Rect!.SetSize(axis: 0, 240);
        Assert.Equal("A Tower Full\nof Cats", label.ShownText);

        label.Node.SetParent(Stage.Add<LayoutCenterH>(900, 200).Node);
        Assert.Equal("A Tower Full of Cats", label.ShownText);
    }

    [Fact]
    public void A_text_too_wide_for_its_rectangle_takes_a_smaller_size_and_one_too_long_is_cut()
    {
        LText title = Label(400, 90, new { text = Title, role = TypeRole.Title });
        LText cut = Label(900, 50, new { fit = TextFit.Truncate });
        cut.SetLiteral("abcd\nefghi");
        Stage.Step();

        Assert.Equal(60 * 400 / title.preferredWidth, title.DrawnFontSize, tolerance: 2);
        Assert.Equal((4, 2), (QuadCount(cut), cut.Fill));
    }

    [Fact]
    public void Content_that_outgrows_its_limit_is_scaled_as_a_whole()
    {
        var fitter = Stage.Add<ScaleToFitH>(0, 90);
        var label = Stage.Add<LText>(0, 90, fitter.Node);
        Set(fitter, new { content = label.Rect, maxSize = 200 });
        Stage.Step();
        label.SetText(Title);
        Stage.Step();

        Assert.Equal(200, label.Rect!.LocalRect.Width * fitter.Node.LocalScale.X, tolerance: 0.01);
        Assert.Equal(36 * fitter.FitScale, label.FittedFontSize, tolerance: 0.01);
    }

    [Fact]
    public void An_icon_is_drawn_in_its_own_colours_at_its_place_in_the_line()
    {
        LText label = Label(1000, 400, new { size = 200 });
        label.SetMarkup($"<size=100>a b</size>{(char)TextIcon.Gem}");
        label.SceneObject.Add<TextSpriteModifier>();
        label.color = new Color(1, 0, 0, 1);
        Stage.Step();

        RectF icon = Quad(label, 2);
        Vector2 middle = UIStage.CenterOf(label) + icon.Center / 2;
        Assert.Equal(icon.Width, icon.Height, tolerance: 0.01);
        Assert.Equal(2 + 1 / 64f, label.Renderer.Mesh.ValueOf(VertexAttribute.Uv0, 8).X);
        Assert.InRange(Stage.Look()[(int)middle.X, (int)middle.Y].B, 100, 255);
    }

    [Theory]
    [InlineData(Lang.French, "œŒçéèêëàâîïôùûÿ«»")]
    [InlineData(Lang.German, "äöüÄÖÜß„“")]
    [InlineData(Lang.SpanishMexico, "ñáíóú¿¡")]
    [InlineData(Lang.Portuguese, "ãõ")]
    [InlineData(Lang.Danish, "æøåÆØÅ")]
    [InlineData(Lang.Finnish, "šž")]
    [InlineData(Lang.Turkish, "ğĞşŞıİ")]
    [InlineData(Lang.Polish, "ąćęłńśźż")]
    [InlineData(Lang.Czech, "čďěňřťů")]
    [InlineData(Lang.Romanian, "ășț")]
    [InlineData(Lang.Vietnamese, "đơưếộằữ")]
    [InlineData(Lang.Ukrainian, "жґєїё")]
    public void No_word_of_an_alphabet_mixes_two_faces(Lang lang, string letters)
    {
        foreach (TextRoleType role in (TextRoleType[])[TextRoleType.Header, TextRoleType.MainText])
        {
            Font font = FontThemeProvider.StyleOf(lang, role).Font!;
            Assert.DoesNotContain(letters, letter => font.LetterAt([letter]).Kerning.Table != font.LetterAt("a").Kerning.Table);
        }
    }
}
