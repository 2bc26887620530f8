using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A flash that covers something, and uncovers it changed.</summary>
static class UnlockFlash
{
    enum Seq { Rise, Fall }

    public static async Task PlayAsync(CuePlayer flash, Action atPeak)
    {
        await flash.PlayAsync(Seq.Rise);
        atPeak();
        await flash.PlayAsync(Seq.Fall);
    }
}
