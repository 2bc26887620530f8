/*
 * Checks the parts of a scene that need no stage: reading a script from bytes, describing
 * commands, refusing bad arguments, and wrapping a scene for a close-up. Read turns hex into a
 * Scenario, and Tell writes its commands as a short text, so a whole script can be compared in one
 * line. The rest checks numbers, such as camera times and the height of the cats' heads.
 */
using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.World;

namespace Lanternloft.Tests.Dialogues;

public sealed class ScenarioTests
{
    const TextsetId Scene = (TextsetId)0xFFFF3ABC;

    [Theory]
    [InlineData("", "")]
    [InlineData("000001 000102 0102020301040205010602 0701", "0L 1R 2?[3: 5L][4: 6R 7L]")]
    [InlineData("070200 000301", "2? 3L")]
    [InlineData("0102020300040105 02", "2?[3: ][4: 5R]")]
    public void A_script_reads_as_lines_and_questions(string hex, string expected) =>
        Assert.Equal(expected, Tell(Read(hex).Commands));

    [Theory]
    [InlineData("0000")]
    [InlineData("0102020301")]
    [InlineData("010201030105")]
    public void A_script_cut_short_is_refused_by_name(string hex) =>
        Assert.Contains("ffff3abc", Assert.Throws<InvalidDataException>(() => Read(hex)).Message);

    [Fact]
    public void Commands_tell_what_they_are()
    {
        Assert.Equal("TextIndex=12, Channel=Right, Cleanup=False, AutoFinish=True", $"{Cmd.Text.Right(12, false, true)}");
        Assert.Equal("Delay=1.5", $"{new Cmd.Delay(1.5f)}");
        Assert.Equal("BgmPop", $"{new Cmd.BgmPop(3)}");
    }

    [Fact]
    public void What_makes_no_sense_is_refused()
    {
        // Assert.Throws with a name checks the exact exception type and also which parameter is
        // blamed.
        Assert.Throws<ArgumentException>("backSec", () => new Cmd.CameraRelease(Cmd.CameraToken.FocusCat, null, 0.5f));
        Assert.Throws<ArgumentOutOfRangeException>("line", () => Read("000001").Commands.InsertBeforeLine(1, Cmd.Null.Instance));
        Assert.Throws<ArgumentOutOfRangeException>("side", () => DialogForm.Solo(0, CatType.Rock));
        Assert.Throws<ArgumentNullException>("frame", () => DialogPlacement.On(null));
        Assert.Equal(
            "Center has no frame to rise over",
            Assert.Throws<InvalidOperationException>(() => DialogPlacement.Center.Raised(1)).Message);
    }

    /// <summary>
    /// The music is the first thing changed and the last put back. Without a change of music a Null
    /// holds its place at both ends, so the groups keep their length.
    /// </summary>
    [Theory]
    [InlineData(true,
        "(BgmCatTheme CatAttach CameraAcquireForCat DialogShow) 0L (DialogCloseLines CameraRelease Null DialogHide BgmPop)")]
    [InlineData(false,
        "(Null CatAttach CameraAcquireForCat DialogShow) 0L (DialogCloseLines CameraRelease Null DialogHide Null)")]
    public void A_close_up_is_staged_and_undone_in_reverse(bool changeBgm, string expected) =>
        Assert.Equal(expected, Tell(Read("000001").Commands.DecorateCatZoom(CatType.Rock, new(default, changeBgm))));

    /// <summary>
    /// Answer takes less time than Travel for the same zoom, and Travel with no zoom at all still
    /// takes 0.3 s.
    /// </summary>
    [Theory]
    [InlineData(CameraMove.Answer, 2, 16, 0.4)]
    [InlineData(CameraMove.Travel, 2, 16, 0.832)]
    [InlineData(CameraMove.Travel, 5, 5, 0.3)]
    public void The_way_back_takes_as_long_as_its_zoom(CameraMove move, float from, float to, double seconds) =>
        Assert.Equal(seconds, CameraCommandExecutor.BackSec(move, from, to), precision: 3);

    /// <summary>
    /// Bubbles start at the fraction returned here, so the upper bound of 0.714 leaves at least
    /// 0.286 of the screen's height above a head.
    /// </summary>
    [Fact]
    public void Every_head_leaves_room_for_its_bubble() => Assert.All(
        from cat in CatUtils.All from pose in Enum.GetValues<CatPoseType>() select CatZoomFraming.TopScreenFraction(cat, pose),
        top => Assert.InRange(top, 0.5f, 0.714f));

    static Scenario Read(string hex) => ScenarioLoader.Read(Scene, Convert.FromHexString(hex.Replace(" ", "")));

    /// <summary>
    /// The short form is for lines with the usual flags; a line with others falls through to its
    /// full text, so an odd flag shows up in a comparison. Branches and Multis call Tell again for
    /// their contents.
    /// </summary>
    static string Tell(IEnumerable<ScenarioCommand> commands) => string.Join(' ', commands.Select(command => command switch
    {
        Cmd.Text { Cleanup: true, AutoFinish: false } text => $"{text.TextIndex}{text.Channel.ToString()[0]}",
        Cmd.Branch branch =>
            $"{branch.Question}?{string.Concat(branch.Choices.Zip(branch.Responses, (line, then) => $"[{line}: {Tell(then)}]"))}",
        Cmd.Multi multi => $"({Tell(multi.Commands)})",
        _ => $"{command}",
    }));
}
