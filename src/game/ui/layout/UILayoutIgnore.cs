namespace Lanternloft.UI;

/// <summary>The layout group above leaves this object where it is.</summary>
public sealed class UILayoutIgnore : Component
{
    protected override void OnEnable() => UILayoutPass.SetDirty(this);

    protected override void OnDisable() => UILayoutPass.SetDirty(this);
}
