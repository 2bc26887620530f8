using Lanternloft.HUD;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Tells the <see cref="Hud"/> that the home is up, and shows the groups of widgets that it asks for.</summary>
public sealed partial class WidgetVisibilityDaemon : Component
{
    const float BottomHideOffset = -450, SideHideX = 180, QuestsSpeakAfterSeconds = 0.2f;

    [TemplateField] RectNode _bottomLeftGroup = null!, _bottomRightGroup = null!, _rightGroup = null!, _leftGroup = null!;
    [TemplateField] UIGraphic _bottomGradation = null!;
    [TemplateField] QuestWidget[] _questWidgets = [];

    [Inject] Hud _hud;

    (HomeGroups Group, WidgetGroupTweener Tweener)[] _tweeners = [];
    SideWidgetGroupTweener _leftTweener = null!;

    public bool AllGroupsHidden =>
        !new[] { _bottomLeftGroup, _bottomRightGroup, _rightGroup, _leftGroup }.Any(group => group.SceneObject.ActiveSelf);

    protected override void OnAwake()
    {
        var block = new SharedRaycastBlock(_bottomGradation);
        _leftTweener = new(_leftGroup, -SideHideX);
        _tweeners =
        [
            (HomeGroups.BottomLeft, new TopBottomWidgetGroupTweener(_bottomLeftGroup, block, BottomHideOffset)),
            (HomeGroups.BottomRight, new TopBottomWidgetGroupTweener(_bottomRightGroup, block, BottomHideOffset)),
            (HomeGroups.Right, new SideWidgetGroupTweener(_rightGroup, SideHideX)),
            (HomeGroups.Left, _leftTweener),
        ];
    }

    protected override void OnEnable()
    {
        _hud.SetHomeUp(true);
        _hud.Changed += Apply;
        foreach ((HomeGroups group, WidgetGroupTweener tweener) in _tweeners) tweener.Snap(_hud.Shown.Groups.Has(group));
        HushQuests(!_leftTweener.Shown);
    }

    protected override void OnDisable()
    {
        _hud.Changed -= Apply;
        _hud.SetHomeUp(false);
    }

    void Apply(HudShown shown)
    {
        bool wasLeftShown = _leftTweener.Shown;
        foreach ((HomeGroups group, WidgetGroupTweener tweener) in _tweeners) tweener.Set(shown.Groups.Has(group), _hud.Pace);

        if (!_leftTweener.Shown) HushQuests(true);
        else if (!wasLeftShown) LetQuestsSpeakAsync().Forget();
    }

    async Task LetQuestsSpeakAsync()
    {
        await Wait.Seconds(QuestsSpeakAfterSeconds, Lifetime);
        if (_leftTweener.Shown) HushQuests(false);
    }

    void HushQuests(bool hushed)
    {
        foreach (QuestWidget quest in _questWidgets) quest.SetMessagePopBlock(hushed);
    }
}
