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
    public static OrgelState StateOf(OrgelKey key, int completedLevels)
    {
        if (completedLevels == OrgelState.LevelCount) return OrgelState.CreateCompleted(key);

        OrgelState state = OrgelState.CreateUnlocked(key);
        for (byte level = 0; level < completedLevels; level++) state.SetCompleted(OrgelUtils.LevelFromIdx(level));
        return state;
    }
}
