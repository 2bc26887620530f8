namespace Lanternloft.UI;

/// <summary>The part of a dialog that a feature fills and colours. Both are undone when it closes.</summary>
public sealed partial class ModalPopup_Content : Component
{
    [TemplateField] UIRibbon _titleRibbon = null!;
    [TemplateField] UIGraphic _titleText = null!;
    [TemplateField] RectNode _contentCont = null!;
    [Inject] DiContainer _di;

    /// <summary>The dialog makes room for the height that the content prefers, or else for the one it has.</summary>
    public SceneObject InstantiateContent(Template template)
    {
        SceneObject content = _di.InstantiateTemplate(template, _contentCont);
        if (content.NoComponent<ILayoutElementV>()) content.Add<PreferredHeight>().Value = content.Rect!.LocalRect.Height;
        return content;
    }

    public void SetTitleRibbonColors(RibbonColorSetSO colors) => _titleRibbon.OverrideColors(colors);

    public void PaintTitle(Color color) => _titleText.color = color;

    protected override void OnDisable()
    {
        _titleRibbon.UnoverrideColors();
        PaintTitle(_titleRibbon.ColorSet!.TextColor);

        if (_contentCont.ChildCount == 0) L.E("No content to destroy.", this);
        foreach (Node content in _contentCont) Obj.DeactivateAndDestroy(content.SceneObject);
    }
}
