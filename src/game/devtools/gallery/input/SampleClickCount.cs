using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Writes on its button how often it was clicked.</summary>
sealed class SampleClickCount : Component, IClickableClickHandler
{
    [TemplateField] LText _label = null!;

    int _clicks;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) => _label.SetMarkup($"Pats: {++_clicks}");
}
