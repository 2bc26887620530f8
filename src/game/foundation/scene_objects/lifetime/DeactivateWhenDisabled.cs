namespace Lanternloft.Foundation;

/// <summary>Keeps an effect from coming back when the screen around it is shown again.</summary>
public sealed class DeactivateWhenDisabled : Component
{
    protected override void OnDisable() => SceneObject.SetActive(false);
}
