namespace Lanternloft.UI;

/// <summary>Something that can be blended towards a flat colour, from 0 to 1.</summary>
public interface IColorFactor
{
    float ColorFactor { get; set; }
}

/// <summary>A component that lets cue sheets move one number of its own.</summary>
public interface ICueFactor
{
    float Factor { get; set; }
}

/// <summary>The properties that tweens move. Each writes only its own part, so that x and y can have a tween each.</summary>
public static class TweenAccessors
{
    public static readonly IPropertyAccessor
        TransformPos = new Point<Node>(node => node.Position.AsVector2(), (node, xy) => node.SetWPosXY(xy)),
        TransformPosX = new Number<Node>(node => node.Position.X, (node, x) => node.SetWPosX(x)),
        TransformPosY = new Number<Node>(node => node.Position.Y, (node, y) => node.SetWPosY(y)),
        TransformLPos = new Point<Node>(node => node.LocalPosition.AsVector2(), (node, xy) => node.SetLPosXY(xy)),
        TransformLPosX = new Number<Node>(node => node.LocalPosition.X, (node, x) => node.SetLPosX(x)),
        TransformLPosY = new Number<Node>(node => node.LocalPosition.Y, (node, y) => node.SetLPosY(y));

    public static readonly IPropertyAccessor
        TransformScale = new Point<Node>(n => n.LocalScale.AsVector2(), (n, xy) => n.LocalScale = n.LocalScale.WithXY(xy)),
        TransformScaleX = new Number<Node>(n => n.LocalScale.X, (n, x) => n.LocalScale = n.LocalScale.WithX(x)),
        TransformScaleY = new Number<Node>(n => n.LocalScale.Y, (n, y) => n.SetScaleY(y)),
        TransformScaleXY = new Number<Node>(n => n.LocalScale.X, (n, both) => n.SetScaleXY(both)),
        TransformRotZ = new Number<Node>(n => n.LocalEuler.Z, (n, z) => n.LocalEuler = n.LocalEuler.WithZ(z)),
        TransformRotY = new Number<Node>(n => n.LocalEuler.Y, (n, y) => n.LocalEuler = n.LocalEuler.WithY(y));

    public static readonly IPropertyAccessor
        RectAnchorPos = new Point<RectNode>(rect => rect.AnchoredPosition, (rect, xy) => rect.AnchoredPosition = xy),
        RectAnchorPosX = new Number<RectNode>(rect => rect.AnchoredPosition.X, (rect, x) => rect.SetAnchoredPosX(x)),
        RectAnchorPosY = new Number<RectNode>(rect => rect.AnchoredPosition.Y, (rect, y) => rect.SetAnchoredPosY(y)),
        RectSizeDelta = new Point<RectNode>(rect => rect.SizeDelta, (rect, xy) => rect.SizeDelta = xy),
        RectSizeDeltaX = new Number<RectNode>(rect => rect.SizeDelta.X, (rect, x) => rect.SetSizeDeltaX(x)),
        RectSizeDeltaY = new Number<RectNode>(rect => rect.SizeDelta.Y, (rect, y) => rect.SetSizeDeltaY(y)),
        RectAnchorMin = new Point<RectNode>(rect => rect.AnchorMin, (rect, xy) => rect.AnchorMin = xy),
        RectAnchorMax = new Point<RectNode>(rect => rect.AnchorMax, (rect, xy) => rect.AnchorMax = xy),
        RectAnchorMinMaxX = new Number<RectNode>(rect => rect.AnchorMin.X, (rect, x) =>
            (rect.AnchorMin, rect.AnchorMax) = (rect.AnchorMin.WithX(x), rect.AnchorMax.WithX(x)));

    public static readonly IPropertyAccessor
        GroupAlpha = new Number<CanvasGroup>(group => group.Alpha, (group, a) => group.Alpha = a),
        GraphicColor = new Tint<UIGraphic>(graphic => graphic.color, (graphic, color) => graphic.color = color),
        GraphicRgb = new Tint<UIGraphic>(g => g.color with { A = 0 }, (g, rgb) => g.color = rgb with { A = g.color.A }),
        GraphicAlpha = new Number<UIGraphic>(g => g.color.A, (g, a) => g.color = g.color with { A = a }),
        UIRendererColor = new Tint<ElementRenderer>(renderer => renderer.Color, (renderer, color) => renderer.Color = color),
        UIRendererAlpha = new Number<ElementRenderer>(renderer => renderer.Alpha, (renderer, a) => renderer.Alpha = a),
        WorldSpriteRgb = new Tint<SpriteRenderer>(s => s.Color with { A = 0 }, (s, rgb) => s.Color = rgb with { A = s.Color.A }),
        WorldSpriteAlpha = new Number<SpriteRenderer>(s => s.Color.A, (s, a) => s.Color = s.Color with { A = a });

    public static readonly IPropertyAccessor
        ShadowAlpha = new Number<UIDropShadow>(s => s.effectColor.A, (s, a) => s.effectColor = s.effectColor with { A = a }),
        ShineEffectFactor = new Number<UIShine>(shine => shine.effectFactor, (shine, factor) => shine.effectFactor = factor),
        ShineBrightness = new Number<UIShine>(shine => shine.brightness, (shine, brightness) => shine.brightness = brightness),
        ClipperSoftness = new Point<Clipper>(c => c.softness, (c, xy) => c.softness = Vector2.Round(xy)),
        TargetClipperSoftness = new Point<TargetClipper>(c => c.softness, (c, xy) => c.softness = Vector2.Round(xy)),
        ClipperPaddingMin = new Point<Clipper>(c => c.padding.AsVector2(), (c, xy) => c.padding = WithMin(c.padding, xy)),
        TargetClipperPaddingMin =
            new Point<TargetClipper>(c => c.padding.AsVector2(), (c, xy) => c.padding = WithMin(c.padding, xy));

    public static readonly IPropertyAccessor
        AudioVoiceVolume = new Number<AudioSource>(source => source.Volume, (source, volume) => source.Volume = volume),
        ColorFactorFill = new Number<IColorFactor>(fill => fill.ColorFactor, (fill, factor) => fill.ColorFactor = factor),
        CueFactorAccessor = new Number<ICueFactor>(owner => owner.Factor, (owner, factor) => owner.Factor = factor),
        CameraOrthoSize = new Number<Camera>(camera => camera.OrthographicSize, (camera, size) => camera.OrthographicSize = size);

    static Vector4 WithMin(Vector4 padding, Vector2 min) => new(min, padding.Z, padding.W);

    sealed class Number<T>(Func<T, float> read, Action<T, float> write) : IPropertyAccessor where T : class
    {
        public Vector4 Read(object target) => Vector4.CreateScalar(read((T)target));

        public void Write(object target, Vector4 value) => write((T)target, value.X);
    }

    sealed class Point<T>(Func<T, Vector2> read, Action<T, Vector2> write) : IPropertyAccessor where T : class
    {
        public Vector4 Read(object target) => read((T)target).AsVector4();

        public void Write(object target, Vector4 value) => write((T)target, value.AsVector2());
    }

    sealed class Tint<T>(Func<T, Color> read, Action<T, Color> write) : IPropertyAccessor where T : class
    {
        public Vector4 Read(object target) => read((T)target).ToVector4();

        public void Write(object target, Vector4 value) => write((T)target, new(value.X, value.Y, value.Z, value.W));
    }
}
