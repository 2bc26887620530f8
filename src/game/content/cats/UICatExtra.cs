using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>A cat that is only there to be looked at, so that its template can say which.</summary>
public sealed class UICatExtra : Component
{
    [TemplateField] CatType _cat;
    [TemplateField] CatPoseType _pose = CatPoseType.Sit;

    protected override void OnStart() => SceneObject.Get<UISwfPlayer>()!.Show(_cat, _pose);
}
