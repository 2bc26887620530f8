using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class ShinyCellNoteTests
{
    // In Russian, the note is nearly as wide as all five cells.
    [Theory]
    [InlineData(0, 4)]
    [InlineData(4, 4)]
    [InlineData(2, 2)]
    [InlineData(0, 0)]
    public void The_note_on_a_shiny_cell_covers_no_clue(int x, int y)
    {
        using var wordy = new InLanguage(Lang.Russian);
        using var home = new HomeStage(width: 400, height: 700);
        NonogramGradedLv lv = home.Reach(GameConfig.ShinyCell_StartNormalLevel.Val());
        home.Get<UserPref>().GetShinyCells(NonogramMainTrack.Normal).Save(lv.Index, [new(x, y)]);
        NonogramActivity play = home.StartPuzzle(lv);
        home.Pass(0.5);

        RectF note = AreaOf(play.SceneObject.GetDown<TooltipText>()!.SceneObject.GetDown<UISpeechBubble>()!);
        List<ClueBand> clues = [];
        play.SceneObject.GetAllDown(clues);
        Assert.Equal(2, clues.Count);
        Assert.DoesNotContain(clues, band => AreaOf(band).Overlaps(note));
    }

    static RectF AreaOf(Component element) =>
        CanvasUtils.BoundingRect(element.Rect!, new(element.SceneObject.GetUp<Canvas>()!.Root.Node.WorldToLocal));
}
