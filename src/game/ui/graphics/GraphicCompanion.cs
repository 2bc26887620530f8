namespace Lanternloft.UI;

/// <summary>A component that works on the graphic of its own object.</summary>
public abstract class GraphicCompanion : Component
{
    public UIGraphic graphic => GraphicIfAny
        ?? throw new InvalidOperationException($"{this} needs a graphic on its object.");

    /// <summary>The graphic may be destroyed first, and a copy's setters run before it has an object.</summary>
    protected UIGraphic? GraphicIfAny => field.IsAlive() ? field : field = SceneObject?.Get<UIGraphic>();
}
