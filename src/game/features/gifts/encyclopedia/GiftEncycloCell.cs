using Lanternloft.UI;

namespace Lanternloft.Features;

public sealed class GiftEncycloCell : Component, IListViewSelectableItem
{
    [TemplateField] StateMaster _stateMaster = null!;
    [TemplateField] UISpriteImage _icon = null!;
    [TemplateField] SceneObject _newBadge = null!, _selection = null!;

    /// <summary>Given before, on sale but never given, or not yet on sale.</summary>
    public enum State : byte { Uncovered, Hidden, Locked }

    public void Show(State state, Sprite? icon, bool isNew)
    {
        _stateMaster.SetState(state);
        _icon.Sprite = icon;
        _newBadge.SetActive(isNew);
    }

    bool IListViewSelectableItem.CanSelect() => !_stateMaster.IsState((int)State.Locked);

    void IListViewSelectableItem.SetSelected(bool selected)
    {
        _selection.SetActive(selected);
        if (selected) _newBadge.SetActive(false);
    }
}
