using Lanternloft.HUD;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Fades the home panel and the money bar in. The quests speak only once they can be seen.</summary>
public sealed partial class HomePanelEnterFx : Component
{
    const float FadeSeconds = 0.6f, LockSeconds = 0.3f, SideQuestLag = 0.03f;

    [TemplateField] QuestWidget _mainQuestWidget = null!, _sideQuestWidget = null!;

    [Inject] TouchLock _touchLock;
    [Inject] MoneyBar _moneyBar;

    public void Play(float delay)
    {
        _touchLock.TimeLock(delay + LockSeconds);
        EntranceFade.Play(SceneObject, delay, FadeSeconds);
        EntranceFade.Play(_moneyBar.BarRoot, delay, FadeSeconds);
        HushAsync(_mainQuestWidget, delay + LockSeconds).Forget();
        HushAsync(_sideQuestWidget, delay + LockSeconds + SideQuestLag).Forget();
    }

    async Task HushAsync(QuestWidget quest, float seconds)
    {
        quest.SetMessagePopBlock(true);
        await Wait.Seconds(seconds, Lifetime);
        quest.SetMessagePopBlock(false);
    }
}
