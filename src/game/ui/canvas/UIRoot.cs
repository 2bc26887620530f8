namespace Lanternloft.UI;

/// <summary>
/// The top of all screens: a canvas in the window's content box, bars beside it, and the pointers that serve both.
/// </summary>
public sealed class UIRoot : Component
{
    [TemplateField] Camera _camera = null!;
    [TemplateField] UIInput _input = null!;
    [TemplateField] RectNode _content = null!;
    [TemplateField] LetterboxBars _letterbox = null!;

    /// <summary>The parent of screens. It is at least 1080 x 1920 units large, and at most 1440 wide.</summary>
    public RectNode Content => _content;

    public LetterboxBars Letterbox => _letterbox;

    public UIInput Input => _input;

    public static UIRoot Create() => BuiltIn.Instantiate<UIRoot>("UICanvas", parent: null);

    // Enabled before the canvases below it, so their scale is found from the box of the same frame.
    protected override void OnEnable()
    {
        Canvas.Scaling += FollowWindow;
        FollowWindow();
    }

    protected override void OnDisable() => Canvas.Scaling -= FollowWindow;

    void FollowWindow()
    {
        RectF viewport = ScreenBox.Viewport;
        if (viewport == _camera.Viewport) return;

        _camera.Viewport = viewport;
        _letterbox.Surround(viewport);
    }
}
