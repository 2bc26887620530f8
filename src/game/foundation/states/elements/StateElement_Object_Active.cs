namespace Lanternloft.Foundation;

/// <summary>Its object is active in every state but 0; inverted, in state 0 alone.</summary>
public sealed class StateElement_Object_Active : StateElement
{
    [TemplateField] bool _invert;

    public override void SetState(int state) => SceneObject.SetActive((state != 0) ^ _invert);
}
