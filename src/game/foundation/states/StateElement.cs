namespace Lanternloft.Foundation;

/// <summary>Knows how one property of one target looks in each state of a <see cref="StateMaster"/>.</summary>
public abstract class StateElement : Component
{
    /// <summary>Shows the state at once.</summary>
    public abstract void SetState(int state);

    /// <summary>Moves to the state with an animation, where the element has one.</summary>
    public virtual void TransitionTo(int state) => SetState(state);
}

/// <summary>An element whose template names a target, and lists a value for each state.</summary>
public abstract class StateElement<TTarget, TValue> : StateElement where TTarget : Component
{
    [TemplateField] TTarget _target = null!;
    [TemplateField] TValue[] _values = [];

    public sealed override void SetState(int state) => Show(_target, (uint)state < _values.Length
        ? _values[state]
        : throw new ArgumentOutOfRangeException(nameof(state), $"{this} has {_values.Length} values, none for state {state}."));

    protected abstract void Show(TTarget target, TValue value);
}
