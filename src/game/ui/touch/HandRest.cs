namespace Lanternloft.UI;

/// <summary>
/// For what comes up where a hand may still be clicking. It and all below it take presses only once it has been seen for a
/// moment, and each press meanwhile starts that moment anew.
/// </summary>
public sealed class HandRest : Component
{
    const float Seconds = 0.4f;

    double _seenAt, _restsSince;
    bool _isAwaited;

    /// <summary>It has only just come into view, whatever was pressed since.</summary>
    public bool IsNew => Clocks.Now - _seenAt < Seconds;

    bool IsOutOfReach =>
        SceneObject.GetUp<UICanvas>()?.Input.Touch is { Active: false } || SceneObject.Get<CanvasGroup>() is { Alpha: 0 };

    /// <summary>What still keeps presses from that object, if anything does.</summary>
    public static HandRest? AwaitedOn(SceneObject? target) => target?.GetUp<HandRest>() is { _isAwaited: true } rest ? rest : null;

    /// <summary>A press has come too soon.</summary>
    public void Disturb() => _restsSince = Clocks.Now;

    protected override void OnEnable()
    {
        _isAwaited = true;
        Begin();
    }

    protected override void OnUpdate()
    {
        if (!_isAwaited) return;

        if (IsOutOfReach) Begin();
        else _isAwaited = Clocks.Now - _restsSince < Seconds;
    }

    void Begin() => _seenAt = _restsSince = Clocks.Now;
}
