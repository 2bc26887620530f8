using Lanternloft.Dialogues;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Shows the entrance as far as it has been cleared, and answers the taps on its bush and its bubble.</summary>
public sealed partial class OtherlandEntranceController : Component
{
    [TemplateField] OtherlandEntrance _view = null!;
    [TemplateField] Node _bubbleAnchor = null!;

    [Inject] DiContainer _di;
    [Inject] OtherlandEntranceStageManager _stageManager;
    [Inject] OtherlandBubbleMgr _bubbleMgr;
    [Inject] OtherlandEntranceNewMark _newMark;

    IDisposable? _watching;

    public Task PlayHidingToObstructingAsync() => _view.PlayHidingToObstructingAsync();

    public Task PlayObstructingToOpenAsync() => _view.PlayObstructingToOpenAsync();

    protected override void OnStart()
    {
        _view.SetStage(_stageManager.Stage);

        TowerLobby lobby = SceneObject.GetUp<TowerLobby>()!;
        lobby.BushRightTapHandler?.OnTap += _ => HandleOnTap();
        _bubbleMgr.Node.SetWPosXY(_bubbleAnchor.Position.XY());
        _bubbleMgr.OnTap = () =>
        {
            lobby.PlayBushRightFx();
            HandleOnTap();
        };
        _watching = _newMark.Value.Subscribe(HandleOnNewMarkChanged);
    }

    protected override void OnDestroy() => _watching?.Dispose();

    void HandleOnTap()
    {
        BushFx.KillAndPlayPunch(_view.BushLocal);

        OtherlandEntranceStage stage = _stageManager.Stage;
        if (stage == OtherlandEntranceStage.Open)
            _di.Resolve<IOtherlandActivityStarter>().StartAsync().Forget();
        else if (_stageManager.CanAdvance(stage))
            _di.Resolve<OtherlandEntranceStageAdvanceFlow>().RunAdvanceAsync(this).Forget();
        else
            _di.Resolve<DivineMessagePlayer>().PlayMessageForEntranceStageAsync(stage, ducking: true).Forget();
    }

    void HandleOnNewMarkChanged(bool anyNew)
    {
        _view.SetAnyNew(anyNew);
        if (anyNew) _bubbleMgr.ShowBubble(_stageManager.Stage);
        else _bubbleMgr.HideBubble();
    }
}
