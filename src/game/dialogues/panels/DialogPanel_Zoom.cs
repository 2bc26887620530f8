using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Dialogues;

/// <summary>A close-up: a ribbon, a bubble for each side, and characters that walk in. The scene moves the camera.</summary>
public sealed partial class DialogPanel_Zoom : DialogPanelBase, IDialogPanel_Character, ICueNotiReceiver<DialogPanel_Zoom.Noti>
{
    public enum Noti { Entered }

    enum Seq { Init, Enter, Exit }

    const float ReplyWidthShare = 0.8f;
    const float UsualAspect = 9 / 16f, MostCharacterScale = 1.3f;

    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;
    [TemplateField] DialogPanel_Zoom_Channel[] _channels = [];
    [TemplateField] ChoiceSelector _choiceSelector = null!;
    [TemplateField] UIRibbon _titleRibbon = null!;
    [TemplateField] LText _titleText = null!;
    [TemplateField] RectNode[] _characterAnchors = [];
    [TemplateField] MeshShrinkToFit _channel2Scaler = null!;
    [TemplateField] RectNode _speechFrame = null!;

    [Inject] LetterboxEnvironments _letterbox;
    [Inject] Hud _hud;

    readonly Dictionary<string, DialogCharActor> _characters = [];

    DiContainer _di = null!;
    TaskCompletionSource? _enterComplete;
    DialogPanel_Zoom_Channel? _lastChannel;
    CatType? _cat;
    LetterboxEnvironments.Declaration? _dressed;
    IDisposable? _homeHidden;
    float _speechFrameBottom, _leastReplyMargin;

    /// <summary>The side bars continue the floor and wall of the cat's room.</summary>
    public static LetterboxLook RoomLook(CatType cat)
    {
        CatColorScheme colors = Tables.CatColorScheme[cat];
        Color32 floor = colors.InteriorFloor.F32(), wall = colors.InteriorWall.F32();
        return new($"Room.{cat}", [floor, wall, wall], inkToward: null, inkBy: 0);
    }

    public DialogPanel_Zoom_Channel GetChannel(ScenarioChannel channel) => _channels[channel.Slot()];

    public override void Dress(DialogForm form)
    {
        var zoom = (DialogForm.ZoomForm)form;
        SetTitleRibbon(zoom.Title, zoom.RibbonColor);
        _cat = zoom.Cat;
    }

    public void SetTitleRibbon(TextForm title, CatColorScheme ribbonColor)
    {
        _titleText.SetText(title);
        CatColorFill.Paint(_titleRibbon, ribbonColor);
    }

    public override Task ShowAsync()
    {
        SceneObject.SetActive(true);
        Undress();
        if (_cat is { } cat) _dressed = _letterbox.Declare(RoomLook(cat));

        // The ribbon hangs where the home has its counters.
        _homeHidden = _hud.HideHome();

        // The window may have been resized since the last scene.
        _channel2Scaler.SetMarginX(MathF.Max(_leastReplyMargin, MathF.Floor(ReplyWidthShare * Rect!.LocalRect.Size.X) / 2));

        TaskCompletionSource entered = _enterComplete = new();
        _cue.Stop();
        _cue.PlayInstant(Seq.Init);
        _cue.PlayAsync(Seq.Enter).Forget();
        return entered.Task;
    }

    public override Task PrintAsync(ScenarioChannel channel, ushort message, bool autoFinish, CancellationToken ct)
    {
        if (_lastChannel is null && _cat is not null && channel == ScenarioChannel.Left) CatFx.PlayLantern();

        _lastChannel = GetChannel(channel);
        foreach (DialogPanel_Zoom_Channel other in _channels)
            if (other != _lastChannel) other.Release();
        if (channel == ScenarioChannel.Left) PlaceSpeech();
        return _lastChannel.SayAsync(Line(message), autoFinish, ct);
    }

    public override void ClearText(ScenarioChannel channel) => GetChannel(channel).Release();

    public override async Task<int> ShowChoicesAsync(ushort question, ushort[] choices, CancellationToken ct)
    {
        foreach (DialogPanel_Zoom_Channel channel in _channels) channel.StepBack();
        _choiceSelector.SetGOActive(true);
        try
        {
            return await _choiceSelector.PromptChoicesAsync(question, choices, Textset, ct);
        }
        finally
        {
            if (_choiceSelector.IsAlive()) _choiceSelector.SetGOActive(false);
        }
    }

    public override void Proceed() => _lastChannel?.Proceed();

    public override async Task CloseLinesAsync()
    {
        ReleaseAll();
        await Wait.While(() => !IsDestroyed && Array.Exists(_channels, static channel => channel.Closing));
    }

    public override async Task HideAsync()
    {
        _lastChannel = null;
        Undress();
        ReleaseAll();
        TaskUtils.ClearSetResult(ref _enterComplete);

        _cue.Stop();
        bool hasLeft = await _cue.PlayAsync(Seq.Exit, CueStart.NextTick).Quietly();
        if (hasLeft && !IsDestroyed) base.HideImmediate();
    }

    public override void HideImmediate()
    {
        TaskUtils.ClearSetCanceled(ref _enterComplete);
        Undress();
        base.HideImmediate();
    }

    public override void Cleanup()
    {
        foreach (DialogPanel_Zoom_Channel channel in _channels) channel.Cleanup();
        _choiceSelector.SetGOActive(false);
        _lastChannel = null;

        foreach (DialogCharActor character in _characters.Values)
            if (character.IsAlive()) character.SceneObject.Destroy();
        _characters.Clear();
    }

    public void Enter(string key, Template template, string anchor, Vector2 offset)
    {
        if (_characters.GetValueOrDefault(key).IsAlive()) return;

        DialogCharActor original = template.Root.Get<DialogCharActor>()
            ?? throw new ArgumentException($"{template.Name} has no DialogCharActor - key={key}", nameof(template));
        RectNode parent = _characterAnchors.First(each => each.Name == anchor);
        DialogCharActor actor = _characters[key] = Obj.Instantiate(original, parent);
        actor.SceneObject.Name = key;
        actor.Rect!.AnchoredPosition = offset;

        Vector2 size = Rect!.LocalRect.Size;
        actor.Node.SetScaleXY1(Math.Clamp(UsualAspect * size.Y / size.X, 1, MostCharacterScale));
        actor.GiveVoice(GetChannel(ScenarioChannel.Left).TypeWriter);
        actor.EnterAsync().Forget();
    }

    public void Exit(string key)
    {
        if (_characters.Remove(key, out DialogCharActor? actor) && actor.IsAlive()) LeaveAsync(actor).Forget();
    }

    public void OnCueNoti(Noti noti) => TaskUtils.ClearSetResult(ref _enterComplete);

    protected override void OnDestroy()
    {
        TaskUtils.ClearSetCanceled(ref _enterComplete);
        Undress();
    }

    static async Task LeaveAsync(DialogCharActor actor)
    {
        await actor.ExitAsync().Quietly();
        if (actor.IsAlive()) actor.SceneObject.Destroy();
    }

    void DI_Constructor(DiContainer di) =>
        (_di, _speechFrameBottom, _leastReplyMargin) = (di, _speechFrame.AnchorMin.Y, _channel2Scaler.Margin.X);

    void ReleaseAll()
    {
        foreach (DialogPanel_Zoom_Channel channel in _channels) channel.Release();
    }

    void Undress()
    {
        _dressed?.Dispose();
        _homeHidden?.Dispose();
        (_dressed, _homeHidden) = (null, null);
    }

    void PlaceSpeech() => _speechFrame.AnchorMin =
        new(0, _cat is { } cat ? HeightInPanel(_di.Resolve<ICatFramer>().Frame(cat).HeadTop) : _speechFrameBottom);

    float HeightInPanel(float heightOnScreen)
    {
        RectNode screen = CanvasUtils.ResolveRootCanvas(this)!.Rect!;
        RectF all = screen.LocalRect, own = Rect!.LocalRect;
        float y = Node.ToLocal(screen.ToWorld(new(0, all.Min.Y + Math.Clamp(heightOnScreen, 0, 1) * all.Size.Y, 0))).Y;
        return own.Size.Y == 0 ? 0 : Math.Clamp((y - own.Min.Y) / own.Size.Y, 0, 1);
    }
}
