using System.Collections;

namespace Lanternloft.UI;

/// <summary>On a click of its button, plays an exit on the group beside it and then deactivates its object.</summary>
public sealed class ClickExit : Component
{
    /// <summary>Without one, it listens to the button on its own object.</summary>
    [TemplateField] Clickable? _button;

    [TemplateField] TweenSeqDef _exit = TweenSeqDef.Button_Exit;

    TweenTrackers _tweens;
    TaskCompletionSource? _exited;
    bool _wasInteractable;

    Clickable? Button => _button ??= SceneObject.Get<Clickable>();

    CanvasGroup Group => field ??= ButtonExit.GroupBeside(this);

    /// <summary>Starts the exit, or joins the one under way. Ends when the object is hidden, by the exit or otherwise.</summary>
    public Task ExitAsync()
    {
        if (!IsActive) return Task.CompletedTask;
        if (_exited is not null) return _exited.Task;

        (_wasInteractable, Group.Interactable) = (Group.Interactable, false);
        _exited = new();
        StartRoutine(HideAfter(ButtonExit.Play(_exit, Group, ref _tweens, detach: false)));
        return _exited.Task;
    }

    protected override void OnEnable() => Button?.OnClick += OnClick;

    protected override void OnDisable()
    {
        Button?.OnClick -= OnClick;
        if (_exited is not { } exited) return;

        _exited = null;
        StopRoutines();
        _tweens.KillAll();
        ButtonExit.Rest(Group);
        Group.Interactable = _wasInteractable;
        exited.SetResult();
    }

    void OnClick(Clickable button) => ExitAsync().Forget();

    IEnumerator HideAfter(float seconds)
    {
        yield return RoutineWait.Seconds(seconds);
        SceneObject.SetActive(false);
    }
}
