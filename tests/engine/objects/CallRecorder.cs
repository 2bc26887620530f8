namespace Lanternloft.Tests.Engine;

/// <summary>Notes its callbacks as "label.Callback", and can do something inside one of them.</summary>
sealed class CallRecorder : Component
{
    /// <summary>A reference, so that copies note their calls in the same list.</summary>
    [TemplateField] public CallList Calls = null!;

    /// <summary>Stands for the object's name where an object has several recorders.</summary>
    [TemplateField] public string? Label;

    (string Callback, Action Action) _reaction;

    public void During(string callback, Action action) => _reaction = (callback, action);

    public void Note(string call)
    {
        Calls.Add($"{Label ?? Name}.{call}");
        if (call == _reaction.Callback) _reaction.Action();
    }

    protected override void OnAwake() => Note("Awake");
    protected override void OnEnable() => Note("Enable");
    protected override void OnStart() => Note("Start");
    protected override void OnUpdate() => Note("Update");
    protected override void OnLateUpdate() => Note("Late");
    protected override void OnDisable() => Note("Disable");
    protected override void OnDestroy() => Note("Destroy");
    protected override void OnParentChanging() => Note($"Leaving({Node.Parent?.Name})");
    protected override void OnParentChanged() => Note($"Under({Node.Parent?.Name})");
    protected override void OnChildrenChanged() => Note("Children");
    protected override void OnCanvasChanged() => Note("Canvas");
    protected override void OnGroupChanged() => Note("Group");
    protected override void OnRectResized() => Note("Resized");
    protected override void OnAppFocus(bool hasFocus) => Note($"Focus({hasFocus})");
    protected override void OnAppPause(bool isPaused) => Note($"Pause({isPaused})");
    protected override void OnAppQuit() => Note("Quit");
}

sealed class CallList : Asset
{
    readonly List<string> _calls = [];

    public void Add(string call) => _calls.Add(call);

    public CallRecorder Record(SceneObject owner, string? label = null) =>
        owner.Add<CallRecorder>(recorder => (recorder.Calls, recorder.Label) = (this, label));

    /// <summary>The calls since the last time.</summary>
    public string Take()
    {
        string calls = string.Join(' ', _calls);
        _calls.Clear();
        return calls;
    }
}
