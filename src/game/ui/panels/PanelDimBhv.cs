namespace Lanternloft.UI;

/// <summary>Dims the backdrop of the panel that it stands in, while it is enabled.</summary>
public sealed class PanelDimBhv : Component
{
    PanelFrame.DimHold? _hold;

    protected override void OnEnable() => TakeHold();

    protected override void OnParentChanged()
    {
        if (IsActive) TakeHold();
    }

    protected override void OnDisable()
    {
        _hold?.Dispose();
        _hold = null;
    }

    void TakeHold() => _hold ??= SceneObject.GetUp<PanelFrame>()?.HoldDim(immediate: false);
}
