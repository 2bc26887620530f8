using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>
/// Scales the row of buttons to fit its rectangle, and keeps a guide mark where each of them rests. The marks lie outside the
/// row, so that a pointer or a flight can aim at a button that is still sliding in.
/// </summary>
public sealed class HomeBottomRow : Component, IUILayoutController
{
    [TemplateField] LayoutCenterH _stack = null!;

    /// <summary>For one button, for two, and so on.</summary>
    [TemplateField] float[] _maxScaleByCount = [1.1f, 1.1f, 1.05f];

    [TemplateField] RectNode[] _guidedButtons = [], _guides = [];

    float MaxScale => _maxScaleByCount[Math.Clamp(_stack.ParticipantCount, 1, _maxScaleByCount.Length) - 1];

    /// <summary>Lays the row out now, rather than before the next drawing.</summary>
    public void Place()
    {
        _stack.CalculateLayoutInputHorizontal();
        _stack.SetLayoutHorizontal();
        Scale();
        PlaceGuides();
    }

    void IUILayoutController.SetLayoutHorizontal() => Scale();

    void IUILayoutController.SetLayoutVertical() => PlaceGuides();

    protected override void OnEnable() => Place();

    void Scale() =>
        Node.SetScaleXY1(_stack.preferredWidth > 0 ? MathF.Min(MaxScale, Rect!.LocalRect.Width / _stack.preferredWidth) : 1);

    void PlaceGuides()
    {
        float scale = Node.LocalScale.X;
        for (int i = 0; i < _guides.Length; i++)
        {
            if (!_guidedButtons[i].SceneObject.ActiveSelf) continue;
            _guides[i].AnchoredPosition = Rect!.AnchoredPosition + scale * _guidedButtons[i].LocalPosition.AsVector2();
            _guides[i].SetScaleXY1(scale);
        }
    }
}
