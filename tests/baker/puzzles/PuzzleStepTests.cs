using Lanternloft.Baker;
using Lanternloft.Content;

namespace Lanternloft.Tests.Baker;

public class PuzzleStepTests
{
    static readonly string _assets = Path.Combine(Trials.Checkout.Root, "assets");

    /// <summary>The game's own pictures, with another in the place of the first easy one.</summary>
    [Theory]
    [InlineData("= Elm|Y.mmm|..mmm|...b.|lllll|lllll", "'Elm' is the easy twin of 'Oak Tree'")]
    [InlineData("= Oak Tree|m....|.m...|.....|.....|.....", "'Oak Tree' cannot be finished without guessing")]
    [InlineData("= Oak Tree|.+.ee|+..ee|yoo..|ooo..|ooo..", "'Orange' has the same board as 'Oak Tree'")]
    public void One_bad_picture_among_all_stops_the_bake(string picture, string problem)
    {
        using var bake = new TestBake(new PuzzleStep());
        foreach (string file in PictureSet.All.Select(set => set.File).Append(PuzzleReader.PaletteFile))
            bake.Write(file, File.ReadAllText(Path.Combine(_assets, file)));
        string[] easy = File.ReadAllLines(Path.Combine(_assets, PictureSet.Easy.File));
        bake.Write(PictureSet.Easy.File, string.Join('\n', [.. picture.Split('|'), .. easy[6..]]));

        Assert.Contains(problem, Assert.Single(bake.Problems()));
    }
}
