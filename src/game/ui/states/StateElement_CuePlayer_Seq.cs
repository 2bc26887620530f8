namespace Lanternloft.UI;

/// <summary>Each state is the end of a sequence, and playing that sequence is the way there.</summary>
public sealed class StateElement_CuePlayer_Seq : StateElement
{
    /// <summary>What becomes of the former state's sequence if it is still playing.</summary>
    public enum Interrupt : byte { Cancel, End }

    [TemplateField] CuePlayer _target = null!;
    [TemplateField] CueKey[] _seqs = [];
    [TemplateField] Interrupt _interrupt;

    public override void SetState(int state)
    {
        Play(state);
        _target.FastForward();
    }

    public override void TransitionTo(int state)
    {
        if (_interrupt == Interrupt.End) _target.FastForward();
        Play(state);
    }

    void Play(int state)
    {
        _target.Stop();
        _target.PlayInstant(_seqs[state]);
    }
}
