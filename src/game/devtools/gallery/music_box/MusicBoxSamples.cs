using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Devtools;

static class MusicBoxSamples
{
    public static OrgelNeeds Load(OrgelKey key) => new(key)
    {
        Content = B.TemplateSync(OrgelContentLoader.Content(key)),
        Glow = B.SpriteSync(OrgelContentLoader.Outline(key, OrgelLevel.First)),
    };

    /// <summary>A box with its first ornaments won.</summary>
    public static OrgelState StateOf(OrgelKey key, int completedLevels) => new(key, BitField32.Ones(completedLevels),
        completedLevels == OrgelState.LevelCount ? OrgelPhase.Completed : OrgelPhase.Reward0);
}
