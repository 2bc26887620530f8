using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>
/// Lets a place in a row or column count only while this object shows. The place itself stays active, so that the component
/// on it which decides about the showing keeps running.
/// </summary>
public sealed class TakesRoom : Component
{
    [TemplateField] PreferredSize _place = null!;

    protected override void OnEnable() => _place.Enabled = true;

    protected override void OnDisable() => _place.Enabled = false;
}
