namespace Lanternloft.Engine;

/// <summary>The states of an <see cref="Animator"/> and the ways between them. See docs/animation.md.</summary>
public sealed class AnimatorGraph : Asset, IStoredAsset<AnimatorGraph>
{
    readonly HashSet<uint> _triggers;

    internal AnimatorGraph(params GraphLayer[] layers)
    {
        Layers = layers;
        _triggers = [.. layers.SelectMany(layer => layer.Transitions).Select(transition => transition.Trigger)];
        _triggers.Remove(GraphTransition.NoTrigger);
    }

    /// <summary>They run side by side. Where two drive the same value, the later one wins.</summary>
    internal GraphLayer[] Layers { get; }

    public bool HasTrigger(uint triggerHash) => _triggers.Contains(triggerHash);

    public void Write(AssetWriter writer) => writer.WriteList(Layers, layer => layer.Write(writer));

    public static AnimatorGraph Read(AssetReader reader) => new(reader.ReadList(() => GraphLayer.Read(reader)));
}
