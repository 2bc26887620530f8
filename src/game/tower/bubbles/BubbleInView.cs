using Lanternloft.UI;

namespace Lanternloft.Tower;

/// <summary>Slides the speech bubble beside it along its tail, so that its words stay within the camera's view.</summary>
public sealed class BubbleInView : Component
{
    const float Margin = 16;

    [TemplateField] SpeechBubble _bubble = null!;

    protected override void OnLateUpdate()
    {
        float scale = Node.WorldScale.X;
        if (scale <= 0 || SceneObject.GetUp<Canvas>()?.Camera is not { } camera) return;

        float middle = (camera.Node.Position.X - Node.Position.X) / scale;
        float reach = camera.OrthographicSize * camera.Aspect / scale - Margin;
        _bubble.Slide = SpeechBubble.SlideWithin(_bubble.BodySpan(0), middle - reach, middle + reach);
    }
}
