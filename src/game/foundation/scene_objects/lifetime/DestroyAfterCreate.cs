namespace Lanternloft.Foundation;

/// <summary>Destroys its object some seconds after it woke.</summary>
public sealed class DestroyAfterCreate : Component
{
    [TemplateField] float _delay;

    protected override void OnAwake() => SceneObject.Destroy(_delay);
}
