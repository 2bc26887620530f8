using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

public sealed class OrnamentPlateTests
{
    // Filled cells are r, and those where the plate shows are i.
    [Theory]
    [InlineData(".rrr. riiir riiir riiir .rrr.")]
    [InlineData(".rrr. r...r r...r r...r .r..r")]
    [InlineData("rirrr ririr ririr rrrrr .....")]
    public void It_shows_in_what_the_picture_encloses_and_in_slits(string rows)
    {
        Color32 red = new(224, 57, 62), ivory = new(255, 248, 233);
        string cells = rows.Replace(" ", "", StringComparison.Ordinal);
        Color32[] picture = [.. cells.Select(cell => cell == 'r' ? red : default)];

        Assert.Equal(
            cells.Select(cell => cell switch { 'r' => red, 'i' => ivory, _ => default }),
            OrnamentPlate.LaidUnder(new(picture, 5)).Colors);
    }
}
