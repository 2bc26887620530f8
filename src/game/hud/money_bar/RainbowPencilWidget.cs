using Lanternloft.State;

namespace Lanternloft.HUD;

/// <summary>
/// Swaps the count of the <see cref="MoneyWidget"/> beside it for the infinite look while pencils are infinite.
/// </summary>
public sealed partial class RainbowPencilWidget : Component, IPencilViewWidget
{
    [TemplateField] SceneObject _count = null!;
    [TemplateField] PencilWidget_Infinite _infinite = null!;

    [Inject] DisplayValues _displayValues;

    public PencilWidgetViewMode ViewMode
    {
        set => _infinite.ViewMode = value;
    }

    protected override void OnEnable()
    {
        ShowInfinite(_displayValues.PencilInfinite);
        _displayValues.OnPencilInfiniteChanged += ShowInfinite;
    }

    protected override void OnDisable() => _displayValues.OnPencilInfiniteChanged -= ShowInfinite;

    void DI_Constructor(PencilState pencilState) =>
        _infinite.BindModel(pencilState, _displayValues.RainbowPencil, countShownAbove: 0);

    void ShowInfinite(bool infinite)
    {
        _count.SetActive(!infinite);
        _infinite.SetGOActive(infinite);
    }
}
