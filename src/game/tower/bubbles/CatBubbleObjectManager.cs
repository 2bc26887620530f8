using Lanternloft.GameRules;

namespace Lanternloft.Tower;

/// <summary>Makes the cats' bubbles on the world's canvas, and keeps them over their heads.</summary>
public sealed partial class CatBubbleObjectManager : Component, ICatBubbleObjectManager
{
    const float LingerSeconds = 2;

    /// <summary>In the world, from the tower's middle. A heart farther out would slip under the home's keys.</summary>
    const float MostAside = 5.2f;

    [TemplateField] CatBubbleResourceCatalog _resourceCatalog = null!;

    [Inject] TowerActor _towerActor;

    readonly Dictionary<CatType, RectNode> _parents = [];

    /// <summary>The point of the world at which the tail of a bubble ends.</summary>
    public static Vector3 CalculateBubblePosition(CatActor catActor)
    {
        CatPoseType pose = catActor.AnimationController.Pose;
        float facing = catActor.Node.WorldScale.X < 0 ? -1 : 1;
        return catActor.Node.Position + new Vector3(facing * pose.GetHeadOffsetX(), CatHeadHeights.Y(catActor.Type, pose), 0);
    }

    /// <summary>Whether the cat has a bubble, be it hidden or just leaving.</summary>
    public bool HasAny(CatType cat) => _parents.TryGetValue(cat, out RectNode? parent) && parent.HasChild();

    public ICatBubble Spawn(CatBubbleTemplateType templateType, CatType cat, byte param, bool active)
    {
        if (!_parents.TryGetValue(cat, out RectNode? parent)) _parents[cat] = parent = Rect!.NewChild($"{cat}Bubbles");
        Place(cat, parent);

        CatBubbleBase bubble = _resourceCatalog.Instantiate(templateType, parent);
        bubble.Init(_towerActor[cat].CatActor, param);
        bubble.SetActive(active);
        return bubble;
    }

    public void Despawn(ICatBubble bubble)
    {
        if (bubble is not CatBubbleBase leaving || !leaving.IsAlive()) return;

        if (leaving.IsActive) leaving.HideForDestroy();
        leaving.SceneObject.Destroy(leaving.IsActive ? LingerSeconds : 0);
    }

    protected override void OnLateUpdate()
    {
        foreach (var (cat, parent) in _parents)
            if (parent.HasChild()) Place(cat, parent);
    }

    void DI_Constructor(BubbleDeactivate bubbleDeactivate) => bubbleDeactivate.ConnectSceneObject(SceneObject);

    void Place(CatType cat, Node parent)
    {
        Vector3 tip = CalculateBubblePosition(_towerActor[cat].CatActor);
        Vector2 place = Node.ToLocal(tip with { X = Math.Clamp(tip.X, -MostAside, MostAside) }).XY();
        if (parent.LocalPosition.XY() != place) parent.SetLPosXY(place);
    }
}

public sealed class CatBubbleResourceCatalog : DataAsset
{
    [TemplateField] Template _common = null!, _speechBalloon = null!, _missionReqm = null!;
    [TemplateField] Template? _missionRegularIcon, _missionPremiumIcon, _ellipsisIcon, _exclamationIcon, _goldHeartIcon;

    /// <summary>The bubble is inactive.</summary>
    public CatBubbleBase Instantiate(CatBubbleTemplateType type, Node parent)
    {
        SceneObject bubble = GetBubbleTemplate(type).Instantiate(parent, active: false);
        bubble.Name = type.ToString();
        if (GetIconTemplate(type) is { } icon) icon.Instantiate(bubble.Get<CatBubble>()!.IconCont);
        return bubble.Get<CatBubbleBase>()!;
    }

    Template GetBubbleTemplate(CatBubbleTemplateType type) => type switch
    {
        CatBubbleTemplateType.SpeechBubble => _speechBalloon,
        CatBubbleTemplateType.MissionReqm => _missionReqm,
        _ => _common,
    };

    Template? GetIconTemplate(CatBubbleTemplateType type) => type switch
    {
        CatBubbleTemplateType.Exclamation => _exclamationIcon,
        CatBubbleTemplateType.Ellipsis => _ellipsisIcon,
        CatBubbleTemplateType.GoldHeart => _goldHeartIcon,
        CatBubbleTemplateType.Mission_Regular => _missionRegularIcon,
        CatBubbleTemplateType.Mission_Premium => _missionPremiumIcon,
        _ => null,
    };
}
