using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>The tower's level, which is one more than the wishes of the main story that have been granted.</summary>
public sealed partial class LevelWidget : Component
{
    [TemplateField] LText _levelText = null!;

    // In the gallery there is no player.
    [Inject] UserData? _player;
    [Inject] TransactionNotifier? _notifier;

    protected override void OnEnable()
    {
        Refresh();
        // TODO: show an AscensionRosetteSticker at the player's tier if Ascension.HasRosette, once the sticker exists.
        _notifier?.SubscribeCommand(this, CommandType.MissionComplete, Refresh);
    }

    protected override void OnDisable() => _notifier?.UnsubscribeCommand(this, CommandType.MissionComplete);

    void Refresh()
    {
        if (_player is not null) _levelText.SetLiteral(((TowerLevel)_player.TowerLevel).Str());
    }
}
