namespace Lanternloft.Foundation;

/// <summary>Passes on the events of the clips on its object that call <see cref="Emit"/>.</summary>
public sealed class AnimationEventNotifier : Component
{
    /// <summary>No C# event, since an effect that is used again replaces its listeners.</summary>
    public Action<AnimationEventNotifier, string>? OnEvent { get; set; }

    public void Emit(string name) => OnEvent?.Invoke(this, name);

    /// <summary>Ends with the next event of that name, or as cancelled when the notifier is destroyed first.</summary>
    public async Task PollEvent(string name)
    {
        var emitted = new TaskCompletionSource();
        using var ending = Lifetime.Register(() => emitted.TrySetCanceled());

        OnEvent += Listen;
        await emitted.Task;
        OnEvent -= Listen;

        void Listen(AnimationEventNotifier _, string heard)
        {
            if (heard == name) emitted.TrySetResult();
        }
    }
}
