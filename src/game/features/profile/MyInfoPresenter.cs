using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The player's profile: the tower's level, a counter for each collection, and the standing on the climb.</summary>
public sealed partial class MyInfoPresenter : Component
{
    const float TooltipGap = 8;

    [TemplateField] LText _towerLevelText = null!;
    [TemplateField] MyInfoStatCell[] _statCells = [];
    [TemplateField] SceneObject _ascensionSection = null!;
    [TemplateField] AscensionStatusCard _ascensionCard = null!;

    [Inject] UserData _userData;
    [Inject] IAccessibleCatLister _accessibleCats;
    [Inject] NotiBadgeMgr _badges;

    MyInfoStats Stats => new(_userData, _accessibleCats.Build());

    public static TextForm TooltipText(int count, int total) =>
        count == 0 ? TK(Lines.MyInfo.Count_Undiscovered) : TextForm.Literal($"{count}/{total}");

    protected override void OnEnable()
    {
        bool hasNewRosette = _badges.Consume(NotiBadgeKey.AscensionRosette());
        bool hasAscension = _userData.NonogramProgress.HasClearedG1First() || _userData.Ascension.HasRosette;
        _towerLevelText.SetLiteral($"{_userData.TowerLevel}");
        foreach (MyInfoStatCell cell in _statCells)
        {
            cell.SetCount(Stats.Count(cell.Stat));
            cell.SetViewMode(large: !hasAscension);
        }

        _ascensionSection.SetActive(hasAscension);
        if (!hasAscension) return;

        _ascensionCard.FillContent(_userData.NonogramProgress, _userData.Ascension, questionizeLocked: false);
        if (hasNewRosette) _ascensionCard.FadeSilhouetteOffOwned();
    }

    protected override void OnStart()
    {
        foreach (MyInfoStatCell cell in _statCells) cell.OnClick += HandleOnClickCell;
    }

    void HandleOnClickCell(MyInfoStatCell cell) => Tooltipper.Instance.Pop(
        TooltipText(Stats.Count(cell.Stat), Stats.Total(cell.Stat)), TooltipSkin.Small, parent: Node, anchor: cell.Node,
        Tooltipper.OverTopEdge(cell.Node, TooltipGap));
}

public sealed class MyInfoStatCell : Component
{
    [TemplateField] Node _icon = null!;
    [TemplateField] LText _countText = null!;

    public event Action<MyInfoStatCell>? OnClick;

    [TemplateField] public MyInfoStat Stat { get; private set; }

    public void SetCount(int count) => _countText.SetText(count == 0 ? TextForm.Literal("???") : new TextForm(count));

    public void SetViewMode(bool large) => _icon.SetScale(large ? 1 : 0.8f);

    protected override void OnAwake() => SceneObject.Get<Clickable>()!.OnClick += _ => OnClick?.Invoke(this);
}
