using Lanternloft.Content;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The rules of the puzzle, a page each. The pages' pictures are the children of the rule container.</summary>
public sealed class NonogramTips : Component
{
    const float DipDepth = 30, DipSeconds = 0.1f;

    [TemplateField] RectNode _pageContainer = null!, _ruleContainer = null!;
    [TemplateField] LText _title = null!, _description = null!, _message = null!, _pageIndicator = null!;
    [TemplateField] NavArrows _arrows = null!;
    [TemplateField] SfxDef? _sfxPageTurn;

    int _currentPage;
    TweenTracker _dip;

    int PageCount => _ruleContainer.ChildCount;

    protected override void OnAwake()
    {
        _arrows.Stepped += ChangePageDelta;
        LoadPage(0);
    }

    void LoadPage(int page)
    {
        _currentPage = page;
        TextMapper.GetNonogramTipTextKeys(page, out TextKey title, out TextKey description, out TextKey message);
        _title.SetText(title);
        _description.SetText(description);
        _message.SetText(message);
        _pageIndicator.SetLiteral($"{page + 1}/{PageCount}");
        for (int index = 0; index < PageCount; index++) _ruleContainer[index].SceneObject.SetActive(index == page);
    }

    void ChangePageDelta(int delta)
    {
        int page = (PageCount + _currentPage + delta) % PageCount;
        FA.Begin("NonogramTips_PageChanged").Add("NewPageIndex", page).Add("OldPageIndex", _currentPage).Log();
        LoadPage(page);
        SfxPlayer.Play(_sfxPageTurn);
        PlayPageTurnOverEffect();
    }

    void PlayPageTurnOverEffect()
    {
        _dip.RestoreAndKill();
        _dip = _pageContainer.TweenAnchorPos(new Vector2(0, -DipDepth), DipSeconds)
            .SetRelative().SetLoops(2, LoopType.Yoyo).Track();
    }
}
