namespace Lanternloft.Foundation;

/// <summary>Its object is active in one state; inverted, in all others.</summary>
public sealed class StateElement_Object_ActiveAt : StateElement
{
    [TemplateField] int _state;
    [TemplateField] bool _invert;

    public override void SetState(int state) => SceneObject.SetActive((state == _state) ^ _invert);
}
