namespace Lanternloft.UI;

/// <summary>Gives one graphic, group or sprite the alpha of another, in every frame.</summary>
public sealed class AlphaTracker : Component
{
    [TemplateField] Component _control = null!;
    [TemplateField] Component? _reference;

    protected override void OnLateUpdate()
    {
        if (!_reference.IsAlive()) return;

        float alpha = _reference.GetAlpha();
        if (alpha != _control.GetAlpha()) _control.SetAlpha(alpha);
    }
}
