using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>
/// Reads a <c>graph</c>. A clip that is written inside a state is baked as "Graph.State", or from layer 1 on as "Graph.1.State".
/// </summary>
sealed class AuthoredGraph(BakeContext context, string name)
{
    static readonly string[] _stateAttributes = ["name", "next"];

    readonly PlainText _text = new(context);

    /// <summary>None for a state that names a clip, or has none.</summary>
    public static AuthoredClip? OwnClipOf(BakeContext context, XElement state) =>
        state.Attribute("clip") is null && (state.HasElements || state.Attribute("length") is not null)
            ? new(context, state, _stateAttributes)
            : null;

    public void Bake(XElement graph)
    {
        // What stands in the graph itself is its first layer.
        XElement[] layers = [graph, .. graph.Elements("layer")];
        foreach (XElement layer in layers) context.RefuseOtherAttributes(layer);
        if (layers.Length > 1 && graph.Elements().All(child => child.Name == "layer")) layers = layers[1..];
        context.Add(new AnimatorGraph([.. layers.Select(ReadLayer)]) { Name = name });
    }

    GraphLayer ReadLayer(XElement layer, int layerIndex)
    {
        string[] known = layer.Name == "graph" ? ["state", "transition", "layer"] : ["state", "transition"];
        foreach (XElement stranger in layer.Elements().Where(child => !known.Contains(child.Name.LocalName)))
            context.Unknown(SourcePlace.Of(stranger), "element", stranger.Name.LocalName, known);
        context.RefuseText(layer);

        XElement[] states = [.. layer.Elements("state")];
        if (states is []) throw layer.Mistake($"A <{layer.Name}> needs at least one <state>.");

        string[] names = [.. states.Select(state => state.Required("name").Value)];
        foreach (XElement twin in states.Where((_, index) => Array.IndexOf(names, names[index]) != index))
            context.Error(SourcePlace.Of(twin), $"The layer has two states called '{twin.Required("name").Value}'.");

        List<GraphTransition> transitions = [];
        foreach (XElement element in layer.Elements("transition"))
            context.Try(() => transitions.AddRange(ReadTransition(element, names)));
        foreach (var (from, state) in states.Index())
        {
            if (state.Attribute("next") is { } next)
                context.Try(() => transitions.Add(new(from, IndexOf(next.Value, next, names), GraphTransition.NoTrigger, 1, 0)));
        }

        string clipPrefix = layerIndex == 0 ? name : $"{name}.{layerIndex}";
        return new([.. states.Select(state => ReadState(state, clipPrefix))], [.. transitions]);
    }

    GraphState ReadState(XElement state, string clipPrefix)
    {
        string stateName = state.Required("name").Value;
        AnimationClip? clip = OwnClipOf(context, state)?.Build($"{clipPrefix}.{stateName}");
        if (clip is not null) context.Add(clip, place: SourcePlace.Of(state));
        else context.RefuseOtherAttributes(state, [.. _stateAttributes, "clip"]);

        if (state.Attribute("clip") is { } shared)
        {
            if (state.HasElements) context.Error(SourcePlace.Of(state), "A state names a clip or holds one, but not both.");
            context.Expect(SourcePlace.Of(shared), typeof(AnimationClip), shared.Value);
            clip = new(0, false, [], []) { Name = shared.Value };
        }
        return new(NameHash.Of(stateName), clip);
    }

    GraphTransition[] ReadTransition(XElement element, string[] states)
    {
        context.RefuseOtherAttributes(element, "from", "to", "trigger", "after", "blend");
        var (from, to, trigger) = (element.Attribute("from"), element.Required("to"), element.Attribute("trigger"));
        if (from is null && trigger is null) throw element.Mistake("A transition needs a 'trigger', a 'from' or both.");
        if (from?.Value.Trim() == "") throw from.Mistake("'from' names no state; to mean any state, leave it out.");

        var transition = new GraphTransition(
            GraphTransition.AnyState,
            IndexOf(to.Value, to, states),
            trigger is null ? GraphTransition.NoTrigger : NameHash.Of(trigger.Value),
            _text.Amount(element.Attribute("after")) ?? (trigger is null ? 1 : 0),
            _text.Amount(element.Attribute("blend")) ?? 0);
        return from is null
            ? [transition]
            : [.. PlainText.Words(from.Value).Select(state => transition with { From = IndexOf(state, from, states) })];
    }

    static int IndexOf(string state, XObject where, string[] states) =>
        Array.IndexOf(states, state) is >= 0 and var index ? index : throw where.Unknown("state", state, states);
}
