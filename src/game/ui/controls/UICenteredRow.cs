using Lanternloft.Text;

namespace Lanternloft.UI;

/// <summary>
/// Keeps its children side by side around its middle, as an icon and its price. Labels are as wide as their text.
/// </summary>
public sealed class UICenteredRow : Component
{
    [TemplateField] float _gap;

    // Texts are compared each frame, which costs next to nothing and needs no word from the labels.
    readonly List<TextForm?> _laidOut = [];

    protected override void OnLateUpdate()
    {
        if (!IsLaidOut()) LayOut();
    }

    protected override void OnChildrenChanged() => _laidOut.Clear();

    bool IsLaidOut()
    {
        for (int i = 0; i < _laidOut.Count; i++)
            if (_laidOut[i] != LabelOf(Node[i])?.TextForm) return false;
        return _laidOut.Count == Node.ChildCount;
    }

    void LayOut()
    {
        _laidOut.Clear();
        float width = -_gap;
        foreach (Node child in Node)
        {
            _laidOut.Add(LabelOf(child)?.TextForm);
            if (LabelOf(child) is { } label) child.Rect!.SetSize(axis: 0, label.preferredWidth);
            width += child.Rect!.LocalRect.Width + _gap;
        }

        float left = -width / 2;
        foreach (Node child in Node)
        {
            RectNode rect = child.Rect!;
            rect.AnchoredPosition = rect.AnchoredPosition with { X = left - rect.LocalRect.X };
            left += rect.LocalRect.Width + _gap;
        }
    }

    static LText? LabelOf(Node child) => child.SceneObject.Get<LText>();
}
