using static Lanternloft.UI.TweenAccessors;

namespace Lanternloft.UI;

/// <summary>What a <see cref="TweenForm"/> moves. Cue sheets and the keys of definitions store these numbers.</summary>
public enum TweenAnimType : byte
{
    MoveX = 0, MoveY = 1, MoveXY = 2,
    RotateZ = 3,
    ScaleX = 4, ScaleY = 5, ScaleXY = 6,
    AnchorX = 7, AnchorY = 8, AnchorXY = 9,
    SizeDeltaX = 10, SizeDeltaY = 11, SizeDeltaXY = 12,
    Fade = 13,
    ColorFactor = 14,
    AnchorMinMaxX = 15,

    /// <summary>Red, green and blue; the alpha stays.</summary>
    Color = 16,
    EffectFactor = 18, Brightness = 19,
    Factor = 20,
    ClipSoftness = 21, ClipPaddingMin = 22,
    AnchorMin = 23, AnchorMax = 24,
    RotateY = 25,
    PunchPosition = 64, PunchRotationZ = 65, PunchScale = 66,
    ShakeAnchor = 67, ShakeScale = 68,
}

public static class TweenExtensions
{
    /// <summary>A punch or a shake, which ends where it began.</summary>
    public static bool IsSpecial(this TweenAnimType type) => type >= TweenAnimType.PunchPosition;

    public static bool IsPunch(this TweenAnimType type) => type is >= TweenAnimType.PunchPosition and <= TweenAnimType.PunchScale;

    public static bool IsShake(this TweenAnimType type) => type is TweenAnimType.ShakeAnchor or TweenAnimType.ShakeScale;

    public static bool IsFrom(this CaptureMode mode) => mode == CaptureMode.From;

    public static bool IsRelative(this CaptureMode mode) => mode == CaptureMode.Relative;

    /// <exception cref="ArgumentOutOfRangeException">The target has no such property.</exception>
    public static IPropertyAccessor Accessor(this TweenAnimType animType, Component target) =>
        FindAccessor(animType, target) ?? throw (Enum.IsDefined(animType)
            ? new ArgumentOutOfRangeException(nameof(target), $"{target} has nothing that a {animType} tween could move.")
            : new ArgumentOutOfRangeException(nameof(animType), animType, "There is no such kind of tween."));

    internal static IPropertyAccessor? AlphaAccessor(Component target) => FindAccessor(TweenAnimType.Fade, target);

    static IPropertyAccessor? FindAccessor(TweenAnimType animType, Component target) => (animType, target) switch
    {
        (TweenAnimType.MoveX, Node) => TransformLPosX,
        (TweenAnimType.MoveY, Node) => TransformLPosY,
        (TweenAnimType.MoveXY or TweenAnimType.PunchPosition, Node) => TransformLPos,
        (TweenAnimType.RotateZ or TweenAnimType.PunchRotationZ, Node) => TransformRotZ,
        (TweenAnimType.RotateY, Node) => TransformRotY,
        (TweenAnimType.ScaleX, Node) => TransformScaleX,
        (TweenAnimType.ScaleY, Node) => TransformScaleY,
        (TweenAnimType.ScaleXY or TweenAnimType.PunchScale or TweenAnimType.ShakeScale, Node) => TransformScale,
        (TweenAnimType.AnchorX, RectNode) => RectAnchorPosX,
        (TweenAnimType.AnchorY, RectNode) => RectAnchorPosY,
        (TweenAnimType.AnchorXY or TweenAnimType.ShakeAnchor, RectNode) => RectAnchorPos,
        (TweenAnimType.SizeDeltaX, RectNode) => RectSizeDeltaX,
        (TweenAnimType.SizeDeltaY, RectNode) => RectSizeDeltaY,
        (TweenAnimType.SizeDeltaXY, RectNode) => RectSizeDelta,
        (TweenAnimType.AnchorMin, RectNode) => RectAnchorMin,
        (TweenAnimType.AnchorMax, RectNode) => RectAnchorMax,
        (TweenAnimType.AnchorMinMaxX, RectNode) => RectAnchorMinMaxX,
        (TweenAnimType.Fade, UIGraphic) => GraphicAlpha,
        (TweenAnimType.Fade, CanvasGroup) => GroupAlpha,
        (TweenAnimType.Fade, SpriteRenderer) => WorldSpriteAlpha,
        (TweenAnimType.Color, UIGraphic) => GraphicRgb,
        (TweenAnimType.Color, SpriteRenderer) => WorldSpriteRgb,
        (TweenAnimType.ColorFactor, IColorFactor) => ColorFactorFill,
        (TweenAnimType.Factor, ICueFactor) => CueFactorAccessor,
        (TweenAnimType.EffectFactor, UIShine) => ShineEffectFactor,
        (TweenAnimType.Brightness, UIShine) => ShineBrightness,
        (TweenAnimType.ClipSoftness, Clipper) => ClipperSoftness,
        (TweenAnimType.ClipSoftness, TargetClipper) => TargetClipperSoftness,
        (TweenAnimType.ClipPaddingMin, Clipper) => ClipperPaddingMin,
        (TweenAnimType.ClipPaddingMin, TargetClipper) => TargetClipperPaddingMin,
        _ => null,
    };
}
