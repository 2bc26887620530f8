namespace Lanternloft.State;

/// <summary>Shows an object, such as a badge, while the next cat could move in.</summary>
public sealed partial class NewCatAffordableSwitcher : Component
{
    [TemplateField] SceneObject _target = null!;
    [Inject] NewCatProgressibleSentinel _progressibleSentinel;
    IDisposable? _subscription;

    protected override void OnEnable() => _subscription = _progressibleSentinel.Subscribe(_target);
    protected override void OnDisable() => _subscription?.Dispose();
}
