namespace Lanternloft.UI;

/// <summary>The alpha of whatever has one: a graphic, a group or a sprite in the world.</summary>
public static class AlphaUtils
{
    /// <param name="alpha">1 where the component has none.</param>
    public static bool TryGetAlpha(this Component component, out float alpha)
    {
        float? found = component switch
        {
            UIGraphic graphic => graphic.color.A,
            CanvasGroup group => group.Alpha,
            SpriteRenderer sprite => sprite.Color.A,
            _ => null,
        };
        alpha = found ?? 1;
        return found is not null;
    }

    public static float GetAlpha(this Component component) =>
        component.TryGetAlpha(out float alpha) ? alpha : throw NoAlpha(component);

    public static void SetAlpha(this Component component, float alpha)
    {
        switch (component)
        {
            case UIGraphic graphic: graphic.color = graphic.color with { A = alpha }; break;
            case CanvasGroup group: group.Alpha = alpha; break;
            case SpriteRenderer sprite: sprite.Color = sprite.Color with { A = alpha }; break;
            default: throw NoAlpha(component);
        }
    }

    internal static ArgumentException NoAlpha(Component component) => new($"No alpha on {component.GetType().Name}");
}
