namespace Lanternloft.UI;

/// <summary>The objects that a sheet's targets mean on one player, looked up once.</summary>
sealed class CueBindings(CuePlayer player)
{
    EngineObject[] _targets = [];
    CueSheet.TargetMeta[]? _boundTo;

    public void Bind(CueSheet.TargetMeta[] targets)
    {
        if (targets != _boundTo) (_targets, _boundTo) = (Array.ConvertAll(targets, Resolve), targets);
    }

    public T GetByIndex<T>(int index) where T : class => (index < _targets.Length ? _targets[index] : null) switch
    {
        null or { IsDestroyed: true } => throw Failure($"slot {index} is missing"),
        T target => target,
        var other => throw Failure($"slot {index} is {other.GetType().Name}, expected {typeof(T).Name}"),
    };

    /// <summary>Stops the targets that work by themselves, such as typewriters.</summary>
    public void KillWorks()
    {
        foreach (EngineObject target in _targets)
            if (target is ICueWork work && target.IsAlive()) work.Kill();
    }

    EngineObject Resolve(CueSheet.TargetMeta target)
    {
        var slots = player.SceneObject.Get<Slots>();
        Node? node = target.OnPlayer ? player.Node : slots?.Find(target.Slot);
        return node?.HostObject(target.Type.ToType()) ?? throw Failure($"target {target}: " + (
            node is not null ? "nothing of its type there"
            : slots is not null ? "no such slot with a target on this player's Slots"
            : "this player has no Slots"));
    }

    InvalidOperationException Failure(string what) => new($"[CueBindings] {player.SafeName()}: {what}");
}
