namespace Lanternloft.Foundation;

/// <summary>A value that tells its subscribers when it changes. They stay for as long as it lives.</summary>
public sealed class ReactiveEnum<T>(T initial) where T : struct
{
    T _value = initial;
    Action<T>? _onChange;

    public T Value
    {
        get => _value;
        set
        {
            if (value.CmpSet(ref _value)) _onChange?.Invoke(value);
        }
    }

    /// <summary>The new subscriber is called at once with the present value.</summary>
    public void Subscribe(Action<T> onChange)
    {
        _onChange += onChange;
        onChange(_value);
    }
}
