using Lanternloft.UI;

namespace Lanternloft.Baker;

/// <summary>Checks that the tweens, exits and click feedback of a template find what they move.</summary>
sealed class MotionPass : ITemplatePass
{
    static readonly Type[] _fadable = [typeof(CanvasGroup), typeof(UIGraphic), typeof(SpriteRenderer)];

    public void Apply(AuthoredTemplate template, BakeContext context)
    {
        // A file that uses this one may still add what is missing.
        if (!template.IsOutermost) return;

        foreach (ObjectDraft owner in template.Root.Tree)
            foreach (RecordDraft component in owner.Components)
                foreach (string lack in LacksOf(component, owner, template.Root))
                    context.Error(SourcePlace.Of(template.Element), $"The {component.Class.Name} of '{owner.Name}' {lack}.");
    }

    static IEnumerable<string> LacksOf(RecordDraft component, ObjectDraft owner, ObjectDraft root)
    {
        return component.Class.Name switch
        {
            nameof(TweenBhv) or nameof(ClickTween) => component["def"] is TweenDef def and not TweenDef.None
                ? LacksOf(def, HostOf(component["target"]))
                : ["needs a def"],
            nameof(TweenSeq) => component["seq"] is TweenSeqDef seq and not TweenSeqDef.None
                ? LacksOf(seq, [.. (component["targets"] as List<object?> ?? []).Select(HostOf)], owner)
                : ["needs a seq"],
            nameof(ButtonExit) or nameof(ClickExit) when owner.Get(typeof(CanvasGroup)) is null =>
                ["needs a CanvasGroup beside it"],
            nameof(ClickFeedback) => component["anim"] switch
            {
                ClickAnimKind.Sunk when owner.Get(typeof(IClickableSunk)) is null => ["needs a ClickSunk beside it"],
                ClickAnimKind.Animator when component["animator"] is null => ["needs an animator"],
                ClickAnimKind.None or ClickAnimKind.Animator => [],
                _ when HostOf(component["scaled"]).Node[nameof(Node.LocalScale)] is Vector3 and not { X: 1, Y: 1 } =>
                    ["would reset the scale that it was given; scale a parent or a child instead"],
                _ => [],
            },
            _ => [],
        };

        ObjectDraft HostOf(object? part) => root.Tree.FirstOrDefault(each => each.Components.Contains(part)) ?? owner;
    }

    static IEnumerable<string> LacksOf(TweenSeqDef seq, ObjectDraft[] targets, ObjectDraft owner)
    {
        TweenEntry[] entries = [.. seq.Entries()];
        return targets is [] || targets.Length == entries.Length
            ? entries.SelectMany((entry, i) => LacksOf(entry.Def, targets is [] ? owner : targets[i]))
            : [$"needs a target for each of {string.Join(", ", entries.Select(entry => entry.Def))}, or none at all"];
    }

    static IEnumerable<string> LacksOf(TweenDef def, ObjectDraft target) => def.Kind() switch
    {
        TweenAnimType.Fade when _fadable.All(type => target.Get(type) is null) =>
            [$"plays {def} on '{target.Name}', which has no group, graphic or sprite to fade"],
        TweenAnimType.AnchorY or TweenAnimType.AnchorXY or TweenAnimType.ShakeAnchor when !target.IsRect =>
            [$"plays {def} on '{target.Name}', which is no rectangle"],
        _ => [],
    };
}
