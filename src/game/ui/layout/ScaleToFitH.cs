namespace Lanternloft.UI;

/// <summary>Scales its object down until the content, which gets the width it prefers, appears no wider than a limit.</summary>
public sealed class ScaleToFitH : LayoutComponent, ILayoutElementH, IUILayoutGroup
{
    [TemplateField] RectNode _content = null!;
    [TemplateField] int _maxSize = 800;

    public float FitScale { get; private set; } = 1;
    public float preferredWidth { get; private set; }
    public int layoutPriority => 1;

    public void CalculateLayoutInputHorizontal()
    {
        preferredWidth = UILayoutQuery.CalcPreferredWidthOrRect(_content);
        FitScale = preferredWidth == 0 ? 0 : MathF.Min(1, _maxSize / preferredWidth);
    }

    public void SetLayoutHorizontal()
    {
        Node.LocalScale = new Vector3(FitScale, FitScale, 1);
        _content.SizeDelta = _content.SizeDelta with { X = preferredWidth };
    }

    protected override void OnRectResized()
    {
        if (!UIRebuildQueue.IsRebuildingLayout) SetLayoutDirty();
    }
}
