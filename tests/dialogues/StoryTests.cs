/*
 * Plays the cats' real scenes in one Theatre and compares what appears on screen with the language
 * pack. For each answer, LinesOf works out from the script what should be read, and Watch plays
 * the scene and collects what was shown. Both use the same answer number at every question, so the
 * two lists must match in content and order.
 */
using Lanternloft.Content;
using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.Dialogues;

[Collection(typeof(SharedState))]
public sealed class StoryTests
{
    [Fact]
    public void Every_scene_of_every_cat_plays_to_its_end_on_each_branch()
    {
        using var log = new LogCapture();
        using var theatre = new Theatre();
        int scenes = 0;
        foreach (CatType cat in CatUtils.All)
        {
            foreach (CatScenarioType type in Enum.GetValues<CatScenarioType>().Where(type => cat.HasScenario(type)))
            {
                Scenario scene = ScenarioLoader.Load(Scenarios.Scenario(cat, type));
                // The question with the most choices sets the number of runs, and a scene without
                // questions counts as 1, so it is still played once.
                int answers = scene.Commands.OfType<Cmd.Branch>().Select(branch => branch.Choices.Length).DefaultIfEmpty(1).Max();
                for (int answer = 0; answer < answers; answer++)
                {
                    string[] lines =
                        [.. LinesOf(scene.Commands, answer).Select(line => LangPack.Text(TextKey.Line(scene.Textset, line)))];
                    Assert.True(lines.Length >= 3, $"{type} of {cat} is hardly a scene.");
                    // The runs share one player, so a scene that did not let go of it would make
                    // the next run fail.
                    Assert.Equal(lines, Watch(theatre, theatre.Player.PlayCatZoomScenarioAsync(cat, type), answer));
                }
                scenes++;
            }
        }

        // This makes 217 scenes. A scene counts once however many answers it was played with, and
        // the fixed total notices scenes that go missing.
        Assert.Equal(36 * 6 + 1, scenes);
        Assert.Empty(TakenHolds.All);
        Assert.Empty(log.Messages);
    }

    /// <summary>
    /// Gives the question, the chosen answer and then the lines of its response, going into nested
    /// questions too. Each question needs more than `answer` choices, and a command that is neither
    /// a question nor a line fails the cast.
    /// </summary>
    static IEnumerable<ushort> LinesOf(IEnumerable<ScenarioCommand> commands, int answer) => commands.SelectMany(command =>
        command is Cmd.Branch branch
            ? [branch.Question, branch.Choices[answer], .. LinesOf(branch.Responses[answer], answer)]
            : new[] { ((Cmd.Text)command).TextIndex });

    /// <summary>Hurries through a scene, and tells what was read and answered.</summary>
    static List<string> Watch(Theatre theatre, Task scene, int answer)
    {
        List<string> read = [];
        // The cap of 500 frames at 0.3 s, or 150 s of play, keeps a stuck scene from looping
        // forever.
        for (int frame = 0; frame < 500 && !scene.IsCompleted; frame++)
        {
            theatre.Stage.Step(seconds: 0.3);
            if (theatre.Part<Clickable>($"Choice{answer + 1}") is { } cell && cell.IsInteractable())
            {
                read.AddRange(theatre.Part<LText>("Question")!.ShownText, cell.SceneObject.GetDown<LText>()!.ShownText);
                cell.ProxyClick();
                // Skips the rest of the frame, so a bubble still on screen is not read a second
                // time.
                continue;
            }

            foreach (string channel in (string[])["Channel1", "Channel2"])
                if (theatre.Part<TypeWriter>($"{channel}/Speech") is { IsWaitingFinish: true })
                    read.Add(theatre.Part<LText>($"{channel}/Label")!.ShownText);
            theatre.Player.DialogPanel?.Proceed();
        }

        theatre.Stage.Finish(scene);
        // A shown line may be broken where the language pack has a space, so breaks are turned
        // back before comparing.
        return [.. read.Select(line => line.Replace('\n', ' '))];
    }
}
