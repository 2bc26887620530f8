namespace Lanternloft.Foundation;

public sealed class StateElement_Object_ActiveMask : StateElement_Mask
{
    public override void SetState(int state) => SceneObject.SetActive(GetMaskBit(state));
}
