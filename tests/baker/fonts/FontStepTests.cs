using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class FontStepTests : IDisposable
{
    readonly TestBake _bake = new TestBake(new FontStep())
        .Write("fonts/node_modules/round/Round.ttf", "outlines")
        .Write("fonts/node_modules/round/LICENSE_FONT", "Free to use.");

    public void Dispose() => _bake.Dispose();

    [Fact]
    public void A_face_is_shipped_once_with_its_licence_however_many_fonts_use_it()
    {
        _bake.Write("fonts/faces.txt", "Round 0 round Round.ttf");
        _bake.Write("fonts/fonts.txt", "Title - 1.5 Round\nText 3 1 Round").Bake();

        Assert.Equal(1.5f, _bake.Load<Font>("Title").LineHeight);
        Assert.Single(Directory.GetFiles(Path.Combine(_bake.Baked, "fonts")));
        Assert.DoesNotContain("outlines", File.ReadAllText(_bake.BundleOf("Title")));
        Assert.Equal("Free to use.", File.ReadAllText(Path.Combine(_bake.Baked, "licences/round.txt")));
    }

    [Theory]
    [InlineData("Round 0 round Lost.ttf", "Title - 1 Round", "faces.txt:1: The font file 'fonts/node_modules/round/Lost")]
    [InlineData("Round 0 round Round.ttf", "Title - 1 Ruond", "fonts.txt:1: There is no face 'Ruond'. Did you mean 'Round'?")]
    [InlineData("Round 0 round Round.ttf", "Title - tall Round", "fonts.txt:1: 'tall' is not a number")]
    public void A_mistake_is_one_sentence_with_its_place(string faces, string fonts, string sentence) =>
        Assert.Contains(
            sentence, Assert.Single(_bake.Write("fonts/faces.txt", faces).Write("fonts/fonts.txt", fonts).Problems()));
}
