using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>
/// A small screen to play the rules on: one picture after another, and each board kept from one start to the next.
/// </summary>
public sealed class FirstBoardScreen : Component
{
    const string TemplateName = "FirstBoard";
    const string HiddenName = "? ? ?";
    const float WinceSeconds = 0.7f;
    const float ColorSeconds = 0.8f;
    const float FrameSeconds = 0.45f;

    [TemplateField] LText _title = null!, _caption = null!;
    [TemplateField] RectNode _captionTab = null!;
    [TemplateField] FirstBoardField _field = null!;
    [TemplateField] FirstBoardStars _stars = null!;
    [TemplateField] FirstBoardPicture _picture = null!;
    [TemplateField] RectF _framedPicture;
    [TemplateField] CanvasGroup[] _whileSolving = [], _whenSolved = [];
    [TemplateField] Clickable _previous = null!, _skip = null!, _next = null!;
    [TemplateField] UISpriteImage _eyes = null!;
    [TemplateField] Sprite _openEyes = null!, _wincingEyes = null!, _happyEyes = null!;

    NonogramSnapshotStore? _store;
    PrefS32 _stop = null!;
    double _mistakeAt;
    double? _solvedAt;

    internal FirstBoardPlay? Play { get; private set; }

    /// <summary>Shows the screen with the picture that the player was last at.</summary>
    public static FirstBoardScreen Open(Node parent, NonogramSnapshotStore store)
    {
        Template template = B.TemplateSync(AddressUtils.Of(TemplateName))
            ?? throw new InvalidOperationException($"The template '{TemplateName}' is missing; bake the assets.");
        var screen = Obj.Instantiate(template, parent).Get<FirstBoardScreen>()!;
        screen.Begin(store);
        return screen;
    }

    protected override void OnLateUpdate()
    {
        if (Play is null) return;

        if (RawInput.KeyDown(Key.Left)) _previous.ProxyClick();
        if (RawInput.KeyDown(Key.Right)) _skip.ProxyClick();
        if (RawInput.KeyDown(Key.Enter)) _next.ProxyClick();

        _eyes.Sprite = _solvedAt is not null ? _happyEyes : Clocks.Now < _mistakeAt + WinceSeconds ? _wincingEyes : _openEyes;
        if (Clocks.Now - Clocks.Step <= _solvedAt + ColorSeconds + FrameSeconds) ShowSolution();
    }

    void Begin(NonogramSnapshotStore store)
    {
        _store = store;
        _stop = new PrefS32(Pref.Instance, "FirstBoard.Stop", defaultValue: 0);
        _previous.OnClick += _ => GoTo(_stop.Value - 1);
        _skip.OnClick += _ => GoTo(_stop.Value + 1);
        _next.OnClick += _ => GoTo(_stop.Value + 1);
        _field.Mistaken += () => _mistakeAt = Clocks.Now;
        _field.StrokeEnded += OnStrokeEnded;
        GoTo(_stop.Value);
    }

    internal void GoTo(int stop)
    {
        _stop.Value = Math.Max(0, stop);
        var (level, easy) = FirstBoardTour.At(_stop.Value);
        var play = new FirstBoardPlay(_store!, level, easy);
        _field.Show(play);
        Play = play;

        _mistakeAt = double.NegativeInfinity;
        _solvedAt = play.Model.CheckLevelCompleted() ? double.NegativeInfinity : null;
        _stars.Model = play.Mode.StarModel;
        _previous.SetInteractable(_stop.Value > 0);
        _caption.SetLiteral(play.Caption);
        _captionTab.SetSize(axis: 0, _caption.preferredWidth + 64);
        ShowSolution();
    }

    void OnStrokeEnded()
    {
        Play!.Save();
        if (Play.Model.CheckLevelCompleted()) _solvedAt = Clocks.Now;
    }

    /// <summary>First the colours run over the board, then the picture moves into its frame and the puzzle fades away.</summary>
    void ShowSolution()
    {
        float seconds = (float)(Clocks.Now - _solvedAt ?? 0);
        float framed = Math.Clamp((seconds - ColorSeconds) / FrameSeconds, 0, 1);
        float moved = framed * framed * (3 - 2 * framed);

        _title.SetLiteral(_solvedAt is null ? HiddenName : Play!.Name);
        _picture.Show(Play!.Model.LevelData.ColorMatrix, shown: MathF.Min(1, seconds / ColorSeconds));

        RectNode place = _picture.Node.Parent!.Rect!;
        place.OffsetMin = Vector2.Lerp(_field.Layout.Board.Min, _framedPicture.Min, moved);
        place.OffsetMax = Vector2.Lerp(_field.Layout.Board.Max, _framedPicture.Max, moved);

        foreach (CanvasGroup group in _whileSolving) Fade(group, 1 - MathF.Min(1, 3 * framed));
        foreach (CanvasGroup group in _whenSolved) Fade(group, MathF.Min(1, 2 * framed));
    }

    static void Fade(CanvasGroup group, float alpha)
    {
        group.Alpha = alpha;
        group.SceneObject.SetActive(alpha > 0);
    }
}
