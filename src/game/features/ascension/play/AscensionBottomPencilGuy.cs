using Lanternloft.Dialogues;
using Lanternloft.Nonogram;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>The pencil guide below the board of the first graded play. He says one line, and leaves with the win.</summary>
public sealed class AscensionBottomPencilGuy : Component
{
    const float BeforeLineSec = 0.4f, OpeningLineSec = 2.5f;

    [TemplateField] CanvasGroup _group = null!;
    [TemplateField] DialogCharActor _actor = null!;
    [TemplateField] StateMaster _pose = null!;
    [TemplateField, Plays(typeof(PanelCue))] CuePlayer _speech = null!;

    ScreenTransition? _veil;

    public void Attend(NonogramContext ctx, ScreenTransition veil)
    {
        _veil = veil;
        _speech.SetGOActive(false);
        ctx.EventBus.OnGameCompleteStart += () => _group.TweenFade(0, NonogramBottomSlot.ExitFadeSec)
            .SetDelay(NonogramBottomSlot.ExitDelaySec).OnComplete(_ => ctx.Activity.BottomSlot.Vacate(SceneObject));
    }

    protected override void OnStart()
    {
        _actor.ShowImmediate();
        _pose.SetState(0);

        if (_veil is not null) SayOpeningLineAsync(_veil).Forget();
    }

    async Task SayOpeningLineAsync(ScreenTransition veil)
    {
        await Wait.Until(veil.IsHidden, Lifetime);
        await Wait.Seconds(BeforeLineSec, Lifetime);
        _speech.SetGOActive(true);
        SortingLift.Lift(_speech.SceneObject, AscensionRefillCaption.SortingOrder);
        _speech.PlayAsync(PanelCue.Enter).Forget();
        await Wait.Seconds(OpeningLineSec, Lifetime);
        await _speech.PlayAsync(PanelCue.Exit);
        _speech.SetGOActive(false);
    }
}
