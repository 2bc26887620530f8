using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tower;

/// <summary>The one bubble in which cats think. It drifts up over its cat and fades.</summary>
public sealed class CatThoughtBubble : Component
{
    public const float Seconds = 2;

    const float FadeSeconds = 0.5f, WorldLift = 0.28f, Rise = 30;

    [TemplateField] LText _text = null!;
    [TemplateField] CanvasGroup _canvasGroup = null!;

    CatActor? _cat;
    float _shownFor;

    public void Show(CatActor cat, TextForm thought)
    {
        (_cat, _shownFor) = (cat, 0);
        _text.SetText(thought);
        SceneObject.SetActive(true);
        Place(cat);
    }

    public void Hide()
    {
        if (this.IsAlive()) SceneObject.SetActive(false);
    }

    protected override void OnLateUpdate()
    {
        _shownFor += Clocks.Step;
        if (_cat is not null) Place(_cat);
    }

    void Place(CatActor cat)
    {
        Node.SetWPosXY(CatBubbleObjectManager.CalculateBubblePosition(cat).XY() + new Vector2(0, WorldLift));
        Node.MoveLPos(new(0, Rise * Easing.OutSine(MathF.Min(_shownFor / Seconds, 1))));
        _canvasGroup.Alpha = Faded(_shownFor) - Faded(_shownFor - (Seconds - FadeSeconds));
    }

    static float Faded(float since) => Easing.OutQuad(Math.Clamp(since / FadeSeconds, 0, 1));
}
