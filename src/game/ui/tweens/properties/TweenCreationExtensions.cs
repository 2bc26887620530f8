using static Lanternloft.UI.TweenAccessors;
using static Lanternloft.UI.Tweens;

namespace Lanternloft.UI;

/// <summary>Starts a tween of a property from its present value. A move is in the world unless it is called local.</summary>
public static class TweenCreationExtensions
{
    public static Tween TweenMoveXY(this Node node, Vector2 to, float seconds) => To(TransformPos, node, to, seconds);
    public static Tween TweenMoveX(this Node node, float to, float seconds) => To(TransformPosX, node, to, seconds);
    public static Tween TweenMoveY(this Node node, float to, float seconds) => To(TransformPosY, node, to, seconds);
    public static Tween TweenLocalMoveXY(this Node node, Vector2 to, float seconds) => To(TransformLPos, node, to, seconds);
    public static Tween TweenLocalMoveX(this Node node, float to, float seconds) => To(TransformLPosX, node, to, seconds);
    public static Tween TweenLocalMoveY(this Node node, float to, float seconds) => To(TransformLPosY, node, to, seconds);

    public static Tween TweenRotateZ(this Node node, float to, float seconds) => To(TransformRotZ, node, to, seconds);
    public static Tween TweenScale(this Node node, Vector2 to, float seconds) => To(TransformScale, node, to, seconds);
    public static Tween TweenScale(this Node node, float to, float seconds) => node.TweenScale(new Vector2(to), seconds);
    public static Tween TweenScaleX(this Node node, float to, float seconds) => To(TransformScaleX, node, to, seconds);
    public static Tween TweenScaleY(this Node node, float to, float seconds) => To(TransformScaleY, node, to, seconds);
    public static Tween TweenScaleXY(this Node node, float to, float seconds) => To(TransformScaleXY, node, to, seconds);

    public static Tween TweenAnchorPos(this RectNode rect, Vector2 to, float seconds) => To(RectAnchorPos, rect, to, seconds);
    public static Tween TweenAnchorPosX(this RectNode rect, float to, float seconds) => To(RectAnchorPosX, rect, to, seconds);
    public static Tween TweenAnchorPosY(this RectNode rect, float to, float seconds) => To(RectAnchorPosY, rect, to, seconds);
    public static Tween TweenSizeDeltaX(this RectNode rect, float to, float seconds) => To(RectSizeDeltaX, rect, to, seconds);
    public static Tween TweenSizeDeltaY(this RectNode rect, float to, float seconds) => To(RectSizeDeltaY, rect, to, seconds);

    public static Tween TweenFade(this ElementRenderer renderer, float to, float seconds) =>
        To(UIRendererAlpha, renderer, to, seconds);
    public static Tween TweenFade(this UIDropShadow shadow, float to, float seconds) => To(ShadowAlpha, shadow, to, seconds);
    public static Tween TweenFade(this AudioSource source, float to, float seconds) => To(AudioVoiceVolume, source, to, seconds);

    /// <summary>Fades a graphic, a group or a sprite in the world.</summary>
    public static Tween TweenFade(this Component component, float to, float seconds) =>
        To(TweenExtensions.AlphaAccessor(component) ?? throw AlphaUtils.NoAlpha(component), component, to, seconds);

    public static Tween TweenColor(this UIGraphic graphic, Color to, float seconds) =>
        To(GraphicColor, graphic, to.ToVector4(), seconds);

    public static Tween TweenColor(this ElementRenderer renderer, Color to, float seconds) =>
        To(UIRendererColor, renderer, to.ToVector4(), seconds);

    public static Tween TweenColorFactor(this IColorFactor effect, float to, float seconds) =>
        To(ColorFactorFill, effect, to, seconds);

    public static Tween TweenOrthoSize(this Camera camera, float to, float seconds) => To(CameraOrthoSize, camera, to, seconds);

    /// <summary>Adds its way to whatever else moves the node, so that several of these can run at once.</summary>
    public static Tween TweenBlendableLocalMoveYBy(this Node node, float by, float seconds)
    {
        float moved = 0;
        return FromTo(node, MoveOn, 0, by, seconds);

        void MoveOn(object target, float way)
        {
            node.SetLPosY(node.LocalPosition.Y + way - moved);
            moved = way;
        }
    }
}
