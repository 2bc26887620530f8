using Lanternloft.Devtools;
using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class GalleryTests : IDisposable
{
    readonly LogCapture _log = new();
    readonly UIStage _stage = new(640, 360);
    readonly TemplatePages _pages = new();

    public void Dispose()
    {
        _stage.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void Every_template_is_drawn_without_a_log_entry()
    {
        using var folder = new TempFolder();

        foreach (string[] some in _pages.Names.Chunk(10))
        {
            _stage.Finish(PagePictures.WriteAsync(_pages, some, _stage.Root.Content, folder.Path));
            LoadedPictures.Trim();
        }

        Assert.Empty(_log.Messages);
        Assert.Contains("Button", _pages.Names);
        byte[] blank = BlankPage(folder.Path);
        Assert.All(_pages.Names.Where(ShowsByItself),
            name => Assert.NotEqual(blank, File.ReadAllBytes(Path.Combine(folder.Path, $"{name}.png"))));

        // The gallery has no camera for the world, and a clip graphic is empty until code gives it a clip.
        static bool ShowsByItself(string name) =>
            B.TemplateSync(AddressUtils.Of(name))!.Root is { Rect: not null } root && root.Get<UISwfGraphic>() is null;
    }

    [Fact]
    public void Pages_turn_by_keys_wheel_arrows_and_index()
    {
        var browser = PageBrowser.Open(_pages, _stage.Root.Content);
        Node Part(string path) => browser.Node.FindChild(path)!;
        string Shown() => Part("Stage")[0].Name;
        Assert.Equal("KitSheet", Shown());

        _stage.Tap(Key.Left);
        Assert.Equal(_pages.Names[^1], Shown());

        _stage.Click(Part("Bar/Next"));
        _stage.Send(new InputEvent(InputKind.Wheel, new Vector2(0, -2)));
        Assert.Equal(_pages.Names[2], Shown());

        _stage.Tap(Key.R);
        Assert.StartsWith("R", Shown());

        _stage.Click(Part("Bar/Title"));
        _stage.MoveMouse(new Vector2(320, 200));
        _stage.Send(new InputEvent(InputKind.Wheel, new Vector2(0, 999)));
        _stage.Pass(1);
        _stage.Click(Part($"Index/List/{_pages.Names[1]}"));
        Assert.Equal(_pages.Names[1], Shown());
        Assert.False(Part("Index").SceneObject.ActiveSelf);
        Assert.Empty(_log.Messages);
    }

    [Theory]
    [InlineData("KitSheet")]
    [InlineData("KitSheetDialog")]
    public void A_still_sheet_rebuilds_and_allocates_nothing(string page)
    {
        PageBrowser.Open(_pages, _stage.Root.Content, _pages.Names.ToList().IndexOf(page));
        _stage.MoveMouse(new Vector2(320, 200));
        _stage.Pass(0.2);
        int rebuilds = UIRebuildQueue.RebuildCount;

        Assert.Equal(0, Allocations.Of(() => _stage.Step(10)));
        Assert.Equal(rebuilds, UIRebuildQueue.RebuildCount);
    }

    [Fact]
    public void The_hearing_test_finds_all_its_sounds_and_lights_up_each_question_in_turn()
    {
        Node list = _stage.Show<HearingTest>("KitSheetSound").Node.FindChild("List")!;
        UIButtonGraphic[] questions = [.. Enumerable.Range(0, list.ChildCount).Select(i => list[i].SceneObject.Get<UIButtonGraphic>()!)];
        List<int> lit = [];
        for (int i = 0; i < 700; i++)
        {
            _stage.Step(seconds: 0.25);
            lit.Add(Array.FindIndex(questions, one => questions.Count(other => other.ColorSet == one.ColorSet) == 1));
        }

        Assert.Equal(Enumerable.Range(0, questions.Length), lit.Distinct());
        Assert.Empty(_log.Messages);
    }

    [Fact]
    public void A_window_of_one_pixel_does_no_harm()
    {
        PageBrowser.Open(_pages, _stage.Root.Content);
        Screenshot before = _stage.Look();

        _stage.Resize(1, 1);
        _stage.Click(Vector2.Zero);
        _stage.Resize(640, 360);

        Assert.Equal(before[320, 200], _stage.Look()[320, 200]);
        Assert.Empty(_log.Messages);
    }

    byte[] BlankPage(string folder)
    {
        _stage.Finish(PagePictures.WriteAsync(new NoPages(), ["Blank"], _stage.Root.Content, folder));
        return File.ReadAllBytes(Path.Combine(folder, "Blank.png"));
    }

    sealed class NoPages : IPages
    {
        public IReadOnlyList<string> Names => [];

        public void Show(string name, RectNode page) { }
    }
}
