using Lanternloft.Text;

namespace Lanternloft.Ads;

/// <summary>A letter about personalised ads. Its button comes a moment later, so that the words are seen first.</summary>
public sealed class PersonalizedAdPopup : Component
{
    const float ButtonDelaySec = 0.3f;

    [TemplateField] LText _text = null!;
    [TemplateField] Node _lineRoot = null!;
    [TemplateField] SceneObject _lineTemplate = null!, _buttonCont = null!;

    protected override void OnAwake() => _buttonCont.SetActive(false);

    protected override void OnStart() => RevealAsync().Forget();

    async Task RevealAsync()
    {
        await Wait.Frame(Lifetime);
        Underliner.InstantiateLines(_text, _lineTemplate, _lineRoot);
        await Wait.Seconds(ButtonDelaySec, Lifetime);
        _buttonCont.SetActive(true);
    }
}
