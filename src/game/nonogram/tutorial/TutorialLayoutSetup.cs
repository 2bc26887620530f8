namespace Lanternloft.Nonogram;

/// <summary>Clears the puzzle screen of all that a lesson does not need.</summary>
public sealed class TutorialLayoutSetup : Component
{
    const float DimmedAlpha = 0.6f;

    [TemplateField] SceneObject[] _hideObjects = [];
    [TemplateField] CanvasGroup _actionButtonContainer = null!;

    public void Apply() => Show(isUsual: false);

    public void Revert() => Show(isUsual: true);

    void Show(bool isUsual)
    {
        _actionButtonContainer.Interactable = isUsual;
        _actionButtonContainer.Alpha = isUsual ? 1 : DimmedAlpha;
        foreach (SceneObject thing in _hideObjects) thing.SetActive(isUsual);
    }
}
