using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>
/// Leafs through pages with two arrows, the wheel or the keys. The page's name below it opens an index of all of them.
/// </summary>
public sealed class PageBrowser : Component, IUIWheel
{
    [TemplateField] PageStage _stage = null!;
    [TemplateField] PageIndex _index = null!;
    [TemplateField] Clickable _previous = null!, _next = null!, _title = null!;
    [TemplateField] LText _titleLabel = null!;

    IPages _pages = null!;
    float _notches;

    /// <summary>The number of the page that is shown.</summary>
    public int Current { get; private set; }

    // A list on the page has the first right to the keys that it scrolls by.
    ScrollKeys Keys => field ??= this.RequireUpwards<UIInput>().Keys;

    int Count => _pages.Names.Count;

    public static PageBrowser Open(IPages pages, RectNode parent, int first = 0)
    {
        var browser = BuiltIn.Instantiate<PageBrowser>(nameof(PageBrowser), parent);
        browser._pages = pages;
        browser._index.List(pages.Names, browser.Choose);
        browser.Show(first);
        return browser;
    }

    /// <summary>Counts round: the page after the last is the first.</summary>
    public void Show(int page)
    {
        if (Count == 0) return;

        Current = (page % Count + Count) % Count;
        _titleLabel.SetLiteral($"{_pages.Names[Current]}   {Current + 1}/{Count}");
        _index.Mark(Current);
        _stage.Show(_pages, _pages.Names[Current]);
    }

    public bool TryShow(string name)
    {
        int page = _pages.Names.ToList().IndexOf(name);
        if (page >= 0) Show(page);
        return page >= 0;
    }

    void IUIWheel.OnWheel(Vector2 notches)
    {
        // A trackpad sends many small parts of a notch.
        _notches -= notches.Y;
        int whole = (int)_notches;
        _notches -= whole;
        if (whole != 0) Show(Current + whole);
    }

    protected override void OnAwake()
    {
        _previous.OnClick += _ => Show(Current - 1);
        _next.OnClick += _ => Show(Current + 1);
        _title.OnClick += _ => _index.IsOpen = !_index.IsOpen;
    }

    protected override void OnUpdate()
    {
        if (Keys.IsDownAndFree(Key.Left) || Keys.IsDownAndFree(Key.Up)) Show(Current - 1);
        if (Keys.IsDownAndFree(Key.Right) || Keys.IsDownAndFree(Key.Down)) Show(Current + 1);
        if (Keys.IsDownAndFree(Key.Home)) Show(0);
        if (Keys.IsDownAndFree(Key.End)) Show(-1);
        if (RawInput.KeyDown(Key.Enter)) _title.ProxyClick();
        if (RawInput.BackPressed) _index.IsOpen = false;

        for (Key key = Key.A; key <= Key.Z; key++)
            if (RawInput.KeyDown(key) && !PageTakesLetters) ShowNextBeginningWith((char)('A' + (key - Key.A)));
    }

    static bool PageTakesLetters => Scenes.Find<Nonogram.CrossKey>() is { IsActive: true };

    void ShowNextBeginningWith(char letter)
    {
        for (int page = Current + 1; page < Current + Count; page++)
        {
            if (char.ToUpperInvariant(_pages.Names[page % Count][0]) != letter) continue;
            Show(page);
            return;
        }
    }

    void Choose(int page)
    {
        _index.IsOpen = false;
        Show(page);
    }
}
