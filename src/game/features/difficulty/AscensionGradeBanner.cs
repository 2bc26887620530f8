using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>A grade's name on a ribbon of its colour.</summary>
public sealed class AscensionGradeBanner : Component
{
    [TemplateField] StateMaster _sm = null!;
    [TemplateField] LText _label = null!;

    public void FillContent(AscensionGrade grade)
    {
        _sm.SetState((int)grade.Look());
        SetLabel(grade);
    }

    /// <summary>Leaves the colours as they are.</summary>
    public void SetLabel(AscensionGrade grade) => _label.SetTextVar(grade);
}
