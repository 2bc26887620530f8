namespace Lanternloft.UI;

public record struct PaddingH(int Left, int Right)
{
    public readonly int Sum => Left + Right;
}

public record struct PaddingV(int Top, int Bottom)
{
    public readonly int Sum => Top + Bottom;
}

/// <summary>A child in a row or a column. It begins at <paramref name="Start"/>, counted from the middle of them all.</summary>
public readonly record struct StackEntry(RectNode Child, float Start, float Size);

public static class LayoutUtils
{
    /// <summary>
    /// Gives a child its size and its low edge, counted from its parent's middle. The other axis stays as it is.
    /// </summary>
    public static void Place(RectNode child, Axis axis, float start, float size)
    {
        int i = axis.Idx();
        child.AnchorMin = child.AnchorMin.WithElement(i, 0.5f);
        child.AnchorMax = child.AnchorMax.WithElement(i, 0.5f);
        child.SizeDelta = child.SizeDelta.WithElement(i, size);
        child.AnchoredPosition = child.AnchoredPosition.WithElement(i, start + size * child.Pivot[i]);
    }

    public static void Place(List<StackEntry> entries, Axis axis, float offset = 0)
    {
        foreach ((RectNode child, float start, float size) in entries) Place(child, axis, start + offset, size);
    }

    /// <summary>Lines up the children that have a preferred size: from left to right, or from top to bottom.</summary>
    /// <param name="padding">At the low and the high end of the axis.</param>
    /// <returns>The length of the whole, padding included.</returns>
    public static float CalculateStack(
        Node parent, Axis axis, (float Low, float High) padding, float spacing, bool reverse, List<StackEntry> entries)
    {
        using var _ = ListPool<RectNode>.Rent(out List<RectNode> children);
        UILayoutQuery.GetLaidOutChildren(parent, children);
        if (reverse == axis.IsX()) children.Reverse();

        entries.Clear();
        float cursor = padding.Low;
        foreach (RectNode child in children)
        {
            if (UILayoutQuery.CalcPreferredSize(child, axis) is not { } size) continue;
            entries.Add(new(child, cursor, size));
            cursor += size + spacing;
        }

        float extent = cursor - (entries is [] ? 0 : spacing) + padding.High;
        for (int i = 0; i < entries.Count; i++) entries[i] = entries[i] with { Start = entries[i].Start - extent / 2 };
        return extent;
    }

    /// <summary>The preferred size of an optional part; none while it is missing or switched off.</summary>
    public static float? PreferredSizeIfShown(RectNode? part, Axis axis) =>
        part.IsAlive() && part.SceneObject.ActiveSelf ? UILayoutQuery.CalcPreferredSize(part, axis) : null;
}
