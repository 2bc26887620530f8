using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Fills a grid with a card for every ease that has an equation.</summary>
public sealed class EaseSheet : Component
{
    [TemplateField] EasePlot _card = null!;

    protected override void OnAwake()
    {
        // The families of three come first, so that each row holds two whole ones.
        IEnumerable<Ease> eases = Enum.GetValues<Ease>().Where(ease => ease != Ease.Curve).OrderBy(ease => ease == Ease.Linear);
        foreach (Ease ease in eases)
        {
            SceneObject card = Obj.InstantiateDeactivated(_card.GetParentGO(), Node);
            card.Name = card.GetDown<UILabel>()!.Text = ease.ToString();
            card.GetDown<EasePlot>()!.Ease = ease;
            card.SetActive(true);
        }
    }
}
