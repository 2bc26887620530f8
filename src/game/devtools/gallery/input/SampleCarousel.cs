using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Gives the carousel beside it two arrows and a count.</summary>
sealed class SampleCarousel : Component, IListViewSnapListener
{
    [TemplateField] Clickable _back = null!, _onward = null!;
    [TemplateField] LText _place = null!;

    void IListViewSnapListener.OnNearestItemChanged(int index, SceneObject? item)
    {
        int count = this.RequireUpwards<ListView>().ItemCount;
        _place.SetMarkup($"{index + 1} of {count}");
        _back.SetInteractable(index > 0);
        _onward.SetInteractable(index < count - 1);
    }

    protected override void OnStart()
    {
        var snapper = this.RequireUpwards<ListViewSnapper>();
        snapper.Listener = this;
        snapper.SnapAndCull(this.RequireUpwards<ListView>().CalculateItemIndexNearFirstPlace(), notify: true);
        _back.OnClick += _ => snapper.Step(-1);
        _onward.OnClick += _ => snapper.Step(1);
    }
}
