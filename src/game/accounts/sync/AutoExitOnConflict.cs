using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Accounts;

/// <summary>Closes its screen as soon as the player has to choose between two saves.</summary>
public sealed partial class AutoExitOnConflict : Component
{
    [Inject] SaveFlag _saveFlag;

    protected override void OnEnable() => _saveFlag.Conflicted += Exit;

    protected override void OnStart()
    {
        if (_saveFlag.IsConflicted) Exit();
    }

    protected override void OnDisable() => _saveFlag.Conflicted -= Exit;

    void Exit() => SceneObject.ExitUnlessLeft();
}
