namespace Lanternloft.UI;

/// <summary>Slides the speech bubble beside it along its tail, so that its words stay on the screen.</summary>
public sealed class BubbleOnScreen : Component
{
    const float Margin = 16;

    [TemplateField] SpeechBubble _bubble = null!;

    protected override void OnLateUpdate()
    {
        if (SceneObject.GetUp<Canvas>()?.Root.Rect is not { } screen) return;

        float tip = screen.ToLocal(Node.Position).X, unit = Node.WorldScale.X / screen.WorldScale.X;
        if (!float.IsNormal(unit)) return;

        (float left, float right) = (screen.LocalRect.X + Margin - tip, screen.LocalRect.XMax - Margin - tip);
        _bubble.Slide = SpeechBubble.SlideWithin(_bubble.BodySpan(0), left / unit, right / unit);
    }
}
