using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>What cats play outside of the tower: in popups, portraits and venues.</summary>
public static class CatSequenceUtils
{
    const int StepsAYawn = 9;

    public static readonly SwfSequenceId SitIdle = SwfSequenceId.Of("Sit_Idle"), SitYawn = SwfSequenceId.Of("Sit_Yawn");

    /// <summary>The delight of a sitting cat that was tapped.</summary>
    public static readonly SwfSequenceId SitReaction = new(0xF63754B2);

    public static IEnumerator<SwfSequenceId> ForeverSitIdle() => Forever(static () => SitIdle);

    public static IEnumerator<SwfSequenceId> ForeverSitSimpleWeighted() => Forever(SampleSitSimpleWeighted);

    public static SwfSequenceId SampleSitSimpleWeighted() => Rng.Shared.Int(0, StepsAYawn) == 0 ? SitYawn : SitIdle;

    /// <summary>Has the cat do all that it does in that pose, for good.</summary>
    public static void Show(this UISwfPlayer player, CatType cat, CatPoseType pose = CatPoseType.Sit) =>
        player.PlaySequences(CatClipCache.Get(cat), Forever(CatPoseConfig.Instance[pose].SampleSequence));

    static IEnumerator<SwfSequenceId> Forever(Func<SwfSequenceId> next)
    {
        while (true) yield return next();
    }
}
