namespace Lanternloft.Devtools;

/// <summary>The word with which a walk gets through a cat's story, whatever is said in it.</summary>
static class SceneWords
{
    public static ScriptWord ReadOn => new("read on", _ => ReadOnAsync);

    static async Task ReadOnAsync(ScriptPlayer player)
    {
        var closeUp = new WalkTarget("DialogZoom");
        WalkTarget[] buttons = [new("DialogZoom/Choice1"), new("DialogZoom/Continue")];
        await player.UntilAsync(closeUp.WhyNotThere);
        while (closeUp.WhyNotGone() is not null)
        {
            WalkTarget? button = null;
            await player.UntilAsync(() =>
                (button = Array.Find(buttons, each => each.WhyNotReachable() is null)) is null ? closeUp.WhyNotGone() : null);
            if (button is not null) await player.ClickAsync(button.Point);
        }
    }
}
