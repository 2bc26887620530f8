namespace Lanternloft.UI;

/// <summary>Scales its object down by as much as its rectangle is lower than the height that it was designed for.</summary>
public sealed class ScaleToFitV : Component
{
    [TemplateField] float _height = 1920;

    protected override void OnEnable() => Fit();

    protected override void OnRectResized()
    {
        if (IsActive) Fit();
    }

    void Fit()
    {
        float height = Rect!.LocalRect.Height;
        Node.SetScaleXY1(height > 0 && height < _height ? height / _height : 1);
    }
}
