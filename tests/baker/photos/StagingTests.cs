using System.Xml.Linq;
using Lanternloft.Baker;
using Lanternloft.GameRules;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Baker;

public class StagingTests
{
    readonly BakeContext _context = new(new(Path.Combine(Checkout.Root, "assets")), PhotoStep.Table);

    [Theory]
    [InlineData("Normal 700|day|cat: Sit", "The scenery is a room or a look, then the frame's middle and its side.")]
    [InlineData("Normal 100 600|day|cat: Sit", "The frame's middle must be from 300 to 1100, not '100'.")]
    [InlineData("DayYrad 700 600|day|cat: Sit", "There is no room or yard 'DayYrad'. Did you mean 'DayYard'?")]
    [InlineData("Normal 700 600|nihgt|cat: Sit", "There is no hour 'nihgt'. Did you mean 'night'?")]
    [InlineData("Normal 700 600|day|Mint Soda", "There is no piece, prop or cat 'Mint Soda'. Did you mean 'Mint Sofa'?")]
    [InlineData("Normal 700 600|day|Rock: Sit aslep", "There is no pose 'aslep'. Did you mean 'asleep'?")]
    [InlineData("Normal 700 600|day|cat: 0 800", "'cat' needs a pose, such as Sit.")]
    [InlineData("Normal 700 600|day|cat: Sit 0 800 2", "'cat' takes an x and a y, not 3 numbers.")]
    [InlineData("Normal 700 600|day|cat: Sit on", "'cat' is on something, but no piece stands before it.")]
    [InlineData("Normal 700 600|day|Mint Sofa: flop", "'flop' means nothing for 'Mint Sofa', which is no cat.")]
    public void A_mistake_is_told_at_its_row(string row, string problem)
    {
        var thrown = (BakeException?)Record.Exception(() => Compose(row));

        Assert.Equal($"photos/photos.txt:7: {problem}", $"{thrown?.Problem ?? Assert.Single(_context.Result.Problems)}");
    }

    [Fact]
    public void A_cat_in_an_enlarged_box_keeps_its_size_and_stays_behind_the_front()
    {
        XElement[] pasted = [.. Compose("Boss 700 600|day|Corner Office: 100 800 x2; cat: Sit on").Elements()];

        var (box, cat, front) = (pasted[^4], pasted[^3], pasted[^2]);
        Assert.Equal([2, 1, 2], new[] { box, cat, front }.Select(group => group.ToDrawing().M11));
        Assert.InRange(cat.ToDrawing().Translation.X, 750, 850);
        Assert.Equal([false, true], new[] { box, front }.Select(group => group.Descendants().Attributes("data-layer").Any()));
    }

    [Fact]
    public void Each_photo_shows_its_treasure_and_the_pieces_that_its_story_names()
    {
        var rows = new TextTable(_context, PhotoStep.Table).Rows.ToDictionary(row => row["picture"], Staging.Read);

        Assert.Empty(
            from cat in CatUtils.All
            let story = _context.ReadText($"texts/en/cats/{cat}.txt").Split('\n')
            let pieces = _context.ReadXml(Scenery.RoomOf(cat)).Descendants().Where(element => element.Name.LocalName == "title")
            from photo in Enumerable.Range(0, TreasureIndexUtils.Count)
            let words = story.Single(line => line.StartsWith($"photo-shows {photo}:", StringComparison.Ordinal))
            from title in pieces
            where words.Contains(title.Value) || title.Parent!.Text("id") == $"treasure-{photo}"
            where !rows[$"{cat} {photo}"].Things.Any(thing => thing.Name == title.Value)
            select $"{cat} {photo} lacks {title.Value}");
    }

    XElement Compose(string row) => Shot.Compose(
        _context, CatType.Normal,
        Staging.Read(new(_context, new(PhotoStep.Table, 7), ["scenery", "hour", "things"], row.Split('|'))));
}
