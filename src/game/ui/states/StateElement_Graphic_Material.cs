namespace Lanternloft.UI;

public sealed class StateElement_Graphic_Material : StateElement<UIGraphic, GraphicMaterialKind>
{
    protected override void Show(UIGraphic target, GraphicMaterialKind value) => target.material = value;
}
