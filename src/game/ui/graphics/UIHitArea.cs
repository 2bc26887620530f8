namespace Lanternloft.UI;

/// <summary>Draws nothing, and is only there to be hit.</summary>
public sealed class UIHitArea : UIGraphic
{
    protected override void OnAwake() => raycastTarget = true;

    protected override void OnPopulateMesh(Color color, MeshBuilder builder) { }
}
