using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.World;

/// <summary>Chooses the look of the side bars: the veil's, else the one declared last, else the tower skin's.</summary>
public sealed class LetterboxEnvironments : IDisposable
{
    readonly LetterboxBars _bars;
    readonly ScreenTransition _transition;
    readonly GamePref _pref;
    readonly List<Declaration> _held = [];
    bool _veiled, _disposed;

    public LetterboxEnvironments(UICanvas canvas, ScreenTransition transition, GamePref pref)
    {
        _bars = LetterboxBars.Of(canvas);
        _transition = transition;
        _pref = pref;
        _veiled = transition.IsEnterState();
        transition.EnterStarted += OnVeil;
        transition.ExitStarted += OnUnveil;
        Resolve();
    }

    public Declaration Declare(LetterboxLook look) => Hold(new Declaration(this, look, veils: false));

    public Declaration DeclareVeil() => DeclareVeil(LetterboxLooks.Of(LetterboxScreen.Transition));

    /// <summary>For a screen that covers everything as a veil does, dims included.</summary>
    public Declaration DeclareVeil(LetterboxLook look) => Hold(new Declaration(this, look, veils: true));

    public void Dispose()
    {
        _disposed = true;
        _transition.EnterStarted -= OnVeil;
        _transition.ExitStarted -= OnUnveil;
    }

    static LetterboxLook LookOf(ScreenTransitionStyle veil) => veil.Kind switch
    {
        ScreenTransitionKind.Default => LetterboxLooks.Of(LetterboxScreen.Transition),
        ScreenTransitionKind.Ascension => LetterboxLooks.Of(veil.Grade),
        ScreenTransitionKind.Otherland => LetterboxLooks.Of(LetterboxScreen.Otherland),
        _ => throw new ArgumentOutOfRangeException(nameof(veil), veil, "There is no such veil."),
    };

    Declaration Hold(Declaration declaration)
    {
        _held.Add(declaration);
        Resolve();
        return declaration;
    }

    void OnVeil()
    {
        _veiled = true;
        Resolve();
    }

    // The screen that was closed behind the veil drops its declaration only at the end of this frame.
    void OnUnveil()
    {
        _veiled = false;
        FrameLoop.NextFrame(Resolve);
    }

    void Resolve()
    {
        if (_disposed || !_bars.IsAlive()) return;

        if (_veiled) _bars.Show(LookOf(_transition.Style), veiled: true);
        else if (_held is [.., var last]) _bars.Show(last.Look, last.Veils);
        else _bars.Show(LetterboxLooks.Of(_pref.TowerSkin), veiled: false);
    }

    /// <summary>A screen's wish for a look, until it is disposed.</summary>
    public sealed class Declaration : IDisposable
    {
        readonly LetterboxEnvironments _owner;

        internal Declaration(LetterboxEnvironments owner, LetterboxLook look, bool veils) =>
            (_owner, Look, Veils) = (owner, look, veils);

        public LetterboxLook Look { get; private set; }

        public bool Veils { get; }

        public void Retarget(LetterboxLook look)
        {
            Look = look;
            if (_owner._held.Contains(this)) _owner.Resolve();
        }

        public void Dispose()
        {
            if (_owner._held.Remove(this)) _owner.Resolve();
        }
    }
}
