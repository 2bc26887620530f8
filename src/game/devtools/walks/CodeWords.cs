using Lanternloft.Features;

namespace Lanternloft.Devtools;

/// <summary>The words with which a walk carries a code of five pictures to another machine, on a slip of paper.</summary>
static class CodeWords
{
    public static ScriptWord[] All =>
        [new("note code FILE", line => Note(line[2])), new("enter code FILE", line => Enter(line[2]))];

    static ScriptAction Note(string file) => async player =>
    {
        await player.UntilAsync(new WalkTarget("Valid/TimeLeft").WhyNotThere);
        File.WriteAllText(file, $"{(uint)Scenes.Find<LanternCodeDisplayPopup>()!.Code:D5}");
    };

    static ScriptAction Enter(string file) => async player =>
    {
        foreach (char digit in File.ReadAllText(file)) await Walk.Tap($"Keypad/{digit}")(player);
    };
}
