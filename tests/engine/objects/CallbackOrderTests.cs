namespace Lanternloft.Tests.Engine;

/// <summary>Every case starts from the same running scene, does one thing, and names every callback that follows.</summary>
[Collection(typeof(SharedState))]
public sealed class CallbackOrderTests : IDisposable
{
    static readonly Dictionary<string, (Action<CallbackOrderTests> Act, string Calls)> _cases = new()
    {
        ["an active copy wakes in order"] =
            (s => s.CopyOfA(s.B), "a'.Awake a'.Enable c'.Awake c'.Enable b.Children"),
        ["an inactive copy runs nothing"] =
            (s => s.CopyOfA(s.B, active: false), "b.Children"),
        ["a copy under an inactive parent runs nothing"] =
            (s => s.CopyOfA(s.Off), "off.Children"),
        ["a sleeping copy wakes under an active parent"] =
            (s => { var copy = s.CopyOfA(s.Off); s.Calls.Take(); copy.Node.SetParent(s.B.Node); },
            "a'.Leaving(off) c'.Leaving(a') a'.Awake a'.Enable c'.Awake c'.Enable a'.Under(b) "
            + "c'.Under(a') off.Children b.Children"),
        ["a disabled component wakes too"] = (s =>
        {
            s.Off.Enabled = false;
            s.Calls.Record(s.Off.SceneObject, "second");
            s.Off.SceneObject.SetActive(true);
        }, "off.Awake second.Awake second.Enable"),
        ["off and on does not wake again"] =
            (s => { s.A.SceneObject.SetActive(false); s.A.SceneObject.SetActive(true); },
            "a.Disable c.Disable a.Enable c.Enable"),
        ["a switch concerns one component"] =
            (s => { s.A.Enabled = false; s.A.Enabled = false; s.A.Enabled = true; }, "a.Disable a.Enable"),
        ["adding prepares, wakes and enables"] =
            (s => s.B.SceneObject.Add<CallRecorder>(added => (added.Calls = s.Calls).Add("prepare")),
            "prepare b.Awake b.Enable"),
        ["a component disabled while it is prepared only wakes"] =
            (s => s.B.SceneObject.Add<CallRecorder>(added => (added.Enabled, added.Calls) = (false, s.Calls)),
            "b.Awake"),
        ["a frame updates in the order of enabling"] =
            (s => { s.A.Enabled = false; s.A.Enabled = true; s.Calls.Take(); s._frames.Step(); },
            "c.Update b.Update a.Update c.Late b.Late a.Late"),
        ["start comes before all updates"] =
            (s => { s.OnlyB(); s.Off.SceneObject.SetActive(true); s._frames.Step(); },
            "off.Awake off.Enable off.Start b.Update off.Update b.Late off.Late"),
        ["what an update enables starts before the late updates"] =
            (s => { s.OnlyB().During("Update", () => s.Off.SceneObject.SetActive(true)); s._frames.Step(); },
            "b.Update off.Awake off.Enable off.Start b.Late off.Late"),
        ["what a late update enables starts before it is drawn"] =
            (s => { s.OnlyB().During("Late", () => s.Off.SceneObject.SetActive(true)); s._frames.Step(); },
            "b.Update b.Late off.Awake off.Enable off.Start"),
        ["a move keeps things enabled"] =
            (s => s.A.Node.SetParent(s.B.Node), "a.Leaving() c.Leaving(a) a.Under(b) c.Under(a) b.Children"),
        ["a move under an inactive parent disables"] =
            (s => s.C.Node.SetParent(s.Off.Node), "c.Leaving(a) c.Disable c.Under(off) a.Children off.Children"),
        ["a move under another canvas says so"] =
            (s => { s.B.SceneObject.Add<Canvas>(); s.Calls.Take(); s.A.Node.SetParent(s.B.Node); },
            "a.Leaving() c.Leaving(a) a.Under(b) c.Under(a) a.Canvas c.Canvas b.Children"),
        ["a move keeps the canvas of those that have their own"] = (s =>
        {
            s.B.SceneObject.Add<Canvas>();
            s.C.SceneObject.Add<Canvas>();
            s.Calls.Take();
            s.A.Node.SetParent(s.B.Node);
        }, "a.Leaving() c.Leaving(a) a.Under(b) c.Under(a) a.Canvas b.Children"),
        ["a canvas tells when it comes, is switched and goes"] =
            (s => { var canvas = s.C.SceneObject.Add<Canvas>(); canvas.Enabled = false; canvas.DestroyNow(); },
            "c.Canvas c.Canvas c.Canvas"),
        ["a group tells sleepers of its flags, never of its alpha"] = (s =>
        {
            var group = s.Off.SceneObject.Add<CanvasGroup>();
            group.Alpha = 0;
            group.Interactable = false;
        }, "off.Group off.Group"),
        ["reordering tells the parent, switching does not"] = (s =>
        {
            var last = new SceneObject("", s.A.Node);
            s.Calls.Take();
            last.Node.SetFirst();
            last.SetActive(false);
        }, "a.Children"),
        ["a resize reaches stretched children, but no sleeper"] = (s =>
        {
            s.C.Rect!.Stretch();
            s.A.Rect!.SizeDelta = s.Off.Rect!.SizeDelta = new(9);
            s.A.Rect.AnchoredPosition = new(1);
        }, "a.Resized c.Resized"),
        ["what is moved in the middle of a resize hears of its new size first"] = (s =>
        {
            s.C.Rect!.Stretch();
            s.A.During("Resized", () =>
            {
                s.C.Rect.AnchoredPosition = new(1);
                s.Calls.Add("moved");
            });
            s.A.Rect!.SizeDelta = new(9);
        }, "a.Resized c.Resized moved"),
        ["destroying waits for the end of the frame"] =
            (s => { s.C.SceneObject.Destroy(); s._frames.Step(); },
            "a.Update c.Update b.Update a.Late c.Late b.Late c.Disable c.Destroy a.Children"),
        ["destroying now disables all, then ends each"] =
            (s => { Watch(s.A); Watch(s.C); s.A.SceneObject.DestroyNow(); },
            "a.Disable c.Disable a.Lifetime a.Destroy a.Destroyed c.Lifetime c.Destroy c.Destroyed"),
        ["a sleeper ends without callbacks"] =
            (s => { Watch(s.Off); s.Off.SceneObject.DestroyNow(); }, "off.Lifetime off.Destroyed"),
        ["a component can go alone"] =
            (s => { Watch(s.A); s.A.DestroyNow(); }, "a.Disable a.Lifetime a.Destroy a.Destroyed"),
        ["destroying from within a deactivation skips no disable"] =
            (s => { s.A.During("Disable", s.A.SceneObject.DestroyNow); s.A.SceneObject.SetActive(false); },
            "a.Disable c.Disable a.Destroy c.Destroy"),
        ["deactivating from within an awake leaves the rest asleep"] = (s =>
        {
            s.Calls.Record(s.Off.SceneObject, "second");
            s.Off.During("Awake", () => s.Off.SceneObject.SetActive(false));
            s.Off.SceneObject.SetActive(true);
        }, "off.Awake"),
        ["app events reach active objects, enabled or not"] = (s =>
        {
            s.A.Enabled = false;
            s.C.SceneObject.SetActive(false);
            s.Calls.Take();
            FrameLoop.SendAppFocus(false);
            FrameLoop.SendAppPause(true);
            FrameLoop.SendAppQuit();
        }, "a.Focus(False) b.Focus(False) a.Pause(True) b.Pause(True) a.Quit b.Quit"),
        ["a relaunch spares what is kept"] = (s =>
        {
            s.B.SceneObject.KeepAcrossScenes();
            s.Calls.Take();
            FrameLoop.TearDownScenes(keepPersistent: true);
        }, "a.Disable c.Disable a.Destroy c.Destroy"),
    };

    readonly Frames _frames = new();

    /// <summary>The roots "a" (with its child "c") and "b" are running; the root "off" never woke.</summary>
    public CallbackOrderTests()
    {
        A = Calls.Record(new SceneObject("a", rect: true));
        C = Calls.Record(new SceneObject("c", A.Node, rect: true));
        B = Calls.Record(new SceneObject("b", rect: true));
        Off = Calls.Record(new SceneObject("off", rect: true, active: false));
        _frames.Step();
        Calls.Take();
    }

    public static TheoryData<string> Cases => [.. _cases.Keys];

    CallList Calls { get; } = new();
    CallRecorder A { get; }
    CallRecorder B { get; }
    CallRecorder C { get; }
    CallRecorder Off { get; }

    public void Dispose() => _frames.Dispose();

    [Theory, MemberData(nameof(Cases))]
    public void Callbacks_come_in_order(string when)
    {
        using var log = new LogCapture();

        _cases[when].Act(this);

        Assert.Equal(_cases[when].Calls, Calls.Take());
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void A_callback_that_throws_is_logged_and_the_frame_goes_on()
    {
        using var log = new LogCapture();
        A.During("Update", () => throw new InvalidOperationException("Out of fish."));

        _frames.Step();

        Assert.Equal("a.Update c.Update b.Update a.Late c.Late b.Late", Calls.Take());
        log.AssertOnly("Out of fish.");
    }

    static void Watch(CallRecorder recorder)
    {
        recorder.Lifetime.Register(() => recorder.Note("Lifetime"));
        recorder.Destroyed += _ => recorder.Note("Destroyed");
    }

    SceneObject CopyOfA(Component parent, bool active = true)
    {
        var template = Template.From(A.SceneObject);
        template.Root.Name = "a'";
        template.Root.Node[0].Name = "c'";
        return template.Instantiate(parent.Node, active);
    }

    CallRecorder OnlyB()
    {
        A.SceneObject.SetActive(false);
        Calls.Take();
        return B;
    }
}
