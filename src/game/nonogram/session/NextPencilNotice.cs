using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>Tells a player who is out of pencils when the next one comes, and closes when it has.</summary>
// TODO: drop this once the pencil popup, with its advertisement and its offers, exists.
public sealed partial class NextPencilNotice : Component
{
    [TemplateField] TimerWithClock _timer = null!;
    [Inject] PencilState? _pencils;

    StandardTime? _due;

    public static Task OpenAsync(ModalOpener modalOpener) => modalOpener.OpenAsync(
        new ModalForm(TK(Lines.Common.Modal_NotEnoughPencil_Title), TK(Lines.Doorstep.Notice_NextPencil)).HideNo(),
        Address.NextPencilNotice);

    protected override void OnStart()
    {
        _due = _pencils?.NextFillTime;
        if (_due is { } due) _timer.SetTimer(due - Chrono.Now());
    }

    protected override void OnUpdate()
    {
        _timer.UpdateTimer();
        if (_pencils?.NextFillTime != _due) SceneObject.ExitUnlessLeft();
    }
}
