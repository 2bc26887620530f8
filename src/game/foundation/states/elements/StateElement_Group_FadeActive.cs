using System.Collections;

namespace Lanternloft.Foundation;

/// <summary>Like <see cref="StateElement_Object_Active"/>, but a transition fades a group in or out.</summary>
public sealed class StateElement_Group_FadeActive : StateElement
{
    const float FadeSeconds = 0.36666667f;

    [TemplateField] CanvasGroup _canvasGroup = null!;
    [TemplateField] bool _invert;

    Routine? _fade;
    bool _fadesIn;

    public override void SetState(int state)
    {
        if (!IsSettled(IsOn(state))) Settle(IsOn(state));
    }

    public override void TransitionTo(int state)
    {
        bool isOn = IsOn(state);
        if (IsSettled(isOn)) return;

        StopFade();
        _fadesIn = isOn;
        SceneObject.SetActive(true);
        if (SceneObject.ActiveInHierarchy) _fade = StartRoutine(Fade(isOn));
        else Settle(isOn);
    }

    // A fade that was only dropped would come back half clear, in a state that its master takes for reached.
    protected override void OnDisable()
    {
        if (_fade is null) return;

        StopFade();
        _canvasGroup.Alpha = _fadesIn.Binary();
        if (!_fadesIn) SceneObject.SetActive(false);
    }

    bool IsOn(int state) => (state != 0) ^ _invert;

    bool IsSettled(bool isOn) => _fade is null && SceneObject.ActiveSelf == isOn;

    IEnumerator Fade(bool isOn)
    {
        float from = _canvasGroup.Alpha;
        for (float left = 1; left > 0; left -= Clocks.Step / FadeSeconds)
        {
            _canvasGroup.Alpha = float.Lerp(isOn.Binary(), from, left * left);
            yield return null;
        }
        _fade = null;
        Settle(isOn);
    }

    void Settle(bool isOn)
    {
        StopFade();
        _canvasGroup.Alpha = isOn.Binary();
        SceneObject.SetActive(isOn);
    }

    void StopFade()
    {
        StopRoutine(_fade);
        _fade = null;
    }
}
