using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>The letter's key. It comes with the first granted wishes, and no home after its gift has it.</summary>
public sealed partial class DevLetterWidgetController : Component
{
    [TemplateField] SceneObject _target = null!, _notiBadge = null!;

    [Inject] UserData _userData;
    [Inject] Badges _badges;

    bool _isOffered;

    protected override void OnAwake()
    {
        _isOffered = _userData.FlagList.NotReceivedDevLetterReward();
        if (_isOffered) _badges.Bind(BadgeKey.DevLetter, _notiBadge);
    }

    protected override void OnEnable()
    {
        int granted = _isOffered ? _userData.MissionResult.TotalCompletedMissionCount : 0;
        if (granted >= GameConfig.DevLetter_Hurdle_Missions) _target.SetActive(true);
    }
}
