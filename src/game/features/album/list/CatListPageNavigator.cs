using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The list's two arrows. Each wears a dot while the page that it leads to has news.</summary>
public sealed partial class CatListPageNavigator : Component, IEventHandler<Album_EventCode>
{
    [TemplateField] NavArrows _arrows = null!;
    [TemplateField] SceneObject _badgeLeft = null!, _badgeRight = null!;

    [Inject] CatNewMarks _catNewMarks;
    [Inject] UserPref _userPref;

    CatType[][] _pages = [];
    int _currentPageIndex;

    public event Action<int>? OnPageChanged;

    public void FillContent(CatType[] catList)
    {
        _pages = [.. catList.Chunk(CatListPresenter.CellPerPage)];
        LoadPage(0);
    }

    public void LoadPage(int pageIndex)
    {
        _currentPageIndex = pageIndex;
        bool hasPrev = pageIndex > 0, hasNext = pageIndex + 1 < _pages.Length;
        _arrows.SetSteps(hasPrev, hasNext);
        _badgeLeft.SetActive(hasPrev && CheckAnythingNewForPage(pageIndex - 1));
        _badgeRight.SetActive(hasNext && CheckAnythingNewForPage(pageIndex + 1));
    }

    public void OnEvent(EngineObject sender, Album_EventCode eventCode)
    {
        int step = eventCode switch
        {
            Album_EventCode.ClickNextPage => 1,
            Album_EventCode.ClickPrevPage => -1,
            _ => throw new ArgumentOutOfRangeException(nameof(eventCode), eventCode, "That is none of the list's arrows."),
        };
        LoadPage((_currentPageIndex + step + _pages.Length) % _pages.Length);
        OnPageChanged?.Invoke(_currentPageIndex);
    }

    bool CheckAnythingNewForPage(int page) =>
        _pages[page].Any(cat => _catNewMarks[cat].Any() || _userPref.GiftMatchNews.Any(cat));
}
