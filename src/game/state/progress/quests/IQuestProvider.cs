using Lanternloft.GameRules;

namespace Lanternloft.State;

public interface IQuestProvider
{
    /// <summary>The one thing to do next; false when nothing is left.</summary>
    bool TryResolveQuestKey(out QuestKey questKey);
}
