namespace Lanternloft.UI;

/// <summary>Keeps a marker, a child of the list's content, on the item that the selection beside it has chosen.</summary>
public sealed class ListViewSelectionIndicator : Component, IListViewListener
{
    [TemplateField] RectNode _marker = null!;

    ListViewSelection Selection => field ??= this.RequireUpwards<ListViewSelection>();

    public void MoveToItem(int index)
    {
        // Anchored to the content's pivot it stays in place when the list grows or shrinks.
        _marker.AnchorMin = _marker.AnchorMax = Selection.ListView.Content.Pivot;
        _marker.AnchoredPosition = Selection.ListView.CalculateItemPos2(index);
        _marker.LocalScale = Selection.ListView.GetShownItemOrDefault(index)?.Node.LocalScale ?? _marker.LocalScale;
        _marker.SetLast();
        _marker.SceneObject.SetActive(true);
    }

    void IListViewListener.OnItemPresented(SceneObject item, int index, bool isNew)
    {
        if (index == Selection.CurrentSelection) MoveToItem(index);
        else if (isNew) _marker.SetLast();
    }

    protected override void OnAwake()
    {
        Follow();
        Selection.OnSelectionChanged += MoveToItem;
        Selection.ListView.OnRelaid += Follow;
    }

    void Follow()
    {
        if (Selection.CurrentSelection is { } index) MoveToItem(index);
        else _marker.SceneObject.SetActive(false);
    }
}
