using Lanternloft.Content;
using Lanternloft.Downloads;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>What a music box is drawn from: tens of megabytes, too much to keep for each that was ever seen.</summary>
static class OrgelAtlases
{
    /// <summary>Keeps them until the user is destroyed.</summary>
    public static void Use(EngineObject user, OrgelNeeds box)
    {
        foreach (Texture atlas in Of(box)) FilledAtlases.Use(user, atlas);
    }

    /// <summary>For a month that was loaded, but not shown.</summary>
    public static void FreeUnused(OrgelMonthNeeds month)
    {
        for (OrgelOrd ord = OrgelOrd._1; ord <= OrgelOrd.Last; ord++)
        {
            if (month[(byte)ord.Idx()] is not { } box) continue;
            foreach (Texture atlas in Of(box)) FilledAtlases.FreeUnused(atlas);
        }
    }

    static Texture[] Of(OrgelNeeds box) =>
        [box.Content!.Root.Get<OrgelContent>()![OrgelLevel.First].Object.Get<UIIcon>()!.Sprite!.Texture, box.Glow!.Texture];
}
