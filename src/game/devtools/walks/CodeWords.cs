using System.Text;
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
        SafeFile.Write(file, Encoding.ASCII.GetBytes($"{(uint)Scenes.Find<LanternCodeDisplayPopup>()!.Code:D5}"));
    };

    static ScriptAction Enter(string file) => async player =>
    {
        // The machine that shows it may be playing beside this one.
        await player.UntilOutsideAsync(() => File.Exists(file) ? null : $"No code was noted in '{file}'.");
        foreach (char digit in File.ReadAllText(file)) await Walk.Tap($"Keypad/{digit}")(player);
    };
}
