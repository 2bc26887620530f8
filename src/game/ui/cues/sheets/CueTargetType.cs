using Lanternloft.Text;

namespace Lanternloft.UI;

/// <summary>What an entry needs of the object in its slot. The numbers are stored in sheets.</summary>
public enum CueTargetType : byte
{
    Transform = 0,
    Rect = 1,
    Group = 2,
    Clickable = 3,
    UIGraphic = 4,
    UISpriteImage = 5,
    WorldSprite = 6,
    Particles = 7,
    TypeWriter = 8,
    Effect = 9,
    Shine = 10,
    TweenBhv = 12,
    ICueFactor = 13,
    SceneObject = 14,
    CuePlayer = 15,
    TweenSeq = 16,
    Clipper = 17,
    TargetClipper = 18,
    ButtonExit = 19,
}

public static class CueTargetTypes
{
    public static Type ToType(this CueTargetType type) => type switch
    {
        CueTargetType.Transform => typeof(Node),
        CueTargetType.Rect => typeof(RectNode),
        CueTargetType.Group => typeof(CanvasGroup),
        CueTargetType.Clickable => typeof(Clickable),
        CueTargetType.UIGraphic => typeof(UIGraphic),
        CueTargetType.UISpriteImage => typeof(UIImageBase),
        CueTargetType.WorldSprite => typeof(SpriteRenderer),
        CueTargetType.Particles => typeof(ParticleSystem),
        CueTargetType.TypeWriter => typeof(TypeWriter),
        CueTargetType.Effect => typeof(UIColorFactor),
        CueTargetType.Shine => typeof(UIShine),
        CueTargetType.TweenBhv => typeof(TweenBhv),
        CueTargetType.ICueFactor => typeof(ICueFactor),
        CueTargetType.SceneObject => typeof(SceneObject),
        CueTargetType.CuePlayer => typeof(CuePlayer),
        CueTargetType.TweenSeq => typeof(TweenSeq),
        CueTargetType.Clipper => typeof(Clipper),
        CueTargetType.TargetClipper => typeof(TargetClipper),
        CueTargetType.ButtonExit => typeof(ButtonExit),
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "There is no such type of target."),
    };
}
