namespace Lanternloft.UI;

/// <summary>Gives its object the size that the text or the layout beside it prefers.</summary>
public sealed class UIContentFit : LayoutComponent, IUILayoutSelfController
{
    [TemplateField] bool _horizontalFit = true;
    [TemplateField] bool _verticalFit;

    bool _isFitting;

    public void SetLayoutHorizontal()
    {
        if (_horizontalFit) Fit(Axis.X);
    }

    public void SetLayoutVertical()
    {
        if (_verticalFit) Fit(Axis.Y);
    }

    protected override void OnRectResized()
    {
        if (!_isFitting) SetLayoutDirty();
    }

    void Fit(Axis axis)
    {
        if (UILayoutQuery.CalcPreferredSize(this, axis) is not { } size) return;

        _isFitting = true;
        Rect!.SetSize(axis.Idx(), size);
        _isFitting = false;
    }
}
