namespace Lanternloft.UI;

/// <summary>Steps tweens of its own, just before the manager steps all others.</summary>
public interface ITweenTickClient
{
    /// <returns>Whether it wants the next frame too.</returns>
    bool Tick(float deltaTime);
}

/// <summary>Owns all tweens, and steps them in scaled time between the updates and the late updates.</summary>
public static class TweenManager
{
    static readonly TweenUpdateList _tweens = new();
    static readonly List<ITweenTickClient> _clients = [];
    static readonly List<TweenTracker> _bornThisFrame = [];
    static readonly Stack<Tween> _free = [];

    // The killed wait here for the end of a walk, so that no tween begins a new life within a step of its old one.
    static readonly List<Tween> _killed = [];

    static TweenId _lastId;
    static bool _isInFrameLoop;

    static TweenManager() => FrameLoop.Stopped += Forget;

    /// <summary>How many tweens it steps; detached ones are not among them.</summary>
    public static int Count => _tweens.Count;

    /// <summary>Kills the tweens with that tag, which is their target unless it was changed.</summary>
    /// <param name="complete">Each jumps to its end first, without the start and complete callbacks.</param>
    public static void KillTweens(object? tag, bool complete = false)
    {
        if (tag is null)
        {
            EngineLog.Error("KillTweens() called with a null tag");
            return;
        }

        foreach (Tween tween in _tweens)
            if (tween.tag == tag) tween.Kill(complete);
    }

    /// <summary>Ticks the client in every frame until it answers false or throws. Adding it again changes nothing.</summary>
    public static void AddTickClient(ITweenTickClient client)
    {
        JoinFrameLoop();
        if (!_clients.Contains(client)) _clients.Add(client);
    }

    internal static Tween Spawn(IPropertyAccessor accessor, object target, Vector4 end, float duration)
    {
        JoinFrameLoop();
        if (!_free.TryPop(out Tween? tween)) tween = new Tween();

        tween.SetUp(++_lastId, accessor, target, end, duration);
        _tweens.Add(tween);
        _bornThisFrame.Add(new(tween));
        return tween;
    }

    internal static void KillTween(Tween tween)
    {
        if (tween.active) tween.RaiseOnce(ref tween.onKill);
        if (!tween.active) return;

        Unlist(tween);
        tween.Reset();
        _killed.Add(tween);
    }

    internal static void Unlist(Tween tween) => _tweens.Remove(tween);

    internal static void Update(float dt)
    {
        for (int i = _clients.Count - 1; i >= 0; i--)
            if (!Tick(_clients[i], dt)) _clients.RemoveAt(i);

        foreach (Tween tween in _tweens) tween.Update(dt);

        foreach (Tween tween in _killed) _free.Push(tween);
        _killed.Clear();
    }

    static bool Tick(ITweenTickClient client, float dt)
    {
        try
        {
            return client.Tick(dt);
        }
        catch (Exception error)
        {
            L.E(error, client);
            return false;
        }
    }

    // A "from" tween that missed this frame's walk would otherwise be drawn at its end for one frame.
    static void StartUpPastWalk()
    {
        for (int i = 0; i < _bornThisFrame.Count; i++)
            if (_bornThisFrame[i].IsActive(out Tween? tween) && tween is { isPlaying: true, updateId: not Tween.NotListed })
                tween.StartupNow();
        _bornThisFrame.Clear();
    }

    static void JoinFrameLoop()
    {
        if (_isInFrameLoop) return;

        _isInFrameLoop = true;
        GameLoop.Prepend(typeof(TweenManager), LoopPhase.PreLateUpdate, static () => Update(Clocks.Step));
        GameLoop.Prepend(typeof(TweenManager), LoopPhase.PostLateUpdate, StartUpPastWalk);
    }

    static void Forget()
    {
        foreach (Tween tween in _tweens)
        {
            tween.onKill = null;
            KillTween(tween);
        }
        _clients.Clear();
        _bornThisFrame.Clear();
        _isInFrameLoop = false;
    }
}
