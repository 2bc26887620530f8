using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>The tower's level, which is one more than the granted wishes of the main story, and the rosette.</summary>
public sealed partial class LevelWidget : Component
{
    [TemplateField] LText _levelText = null!;
    [TemplateField] AscensionRosetteSticker _sticker = null!;

    [Inject] UserData _player;
    [Inject] TransactionNotifier _notifier;

    protected override void OnEnable()
    {
        Refresh();
        _notifier.SubscribeCommand(this, CommandType.MissionComplete, Refresh);
        _notifier.SubscribeCommand(this, CommandType.AscensionPromote, Refresh);
    }

    protected override void OnDisable()
    {
        _notifier.UnsubscribeCommand(this, CommandType.MissionComplete);
        _notifier.UnsubscribeCommand(this, CommandType.AscensionPromote);
    }

    void Refresh()
    {
        _levelText.SetLiteral(((TowerLevel)_player.TowerLevel).Str());
        if (_sticker.SceneObject.SetActiveAnd(_player.Ascension.HasRosette)) _sticker.SetTier(_player.Ascension.Tier);
    }
}
