namespace Lanternloft.UI;

/// <summary>Draws nothing, and is only there to be hit.</summary>
public sealed class UIHitArea : UIGraphic
{
    /// <summary>Takes taps alone: a drag or a turn of the wheel over it still moves the world behind.</summary>
    [TemplateField] public bool TakesOnlyTaps { get; set; }

    public override void SetVerticesDirty() { }

    public override void SetMaterialDirty() { }

    protected override void OnAwake()
    {
        // The renderer draws nothing, but its depth says what lies on top.
        _ = Renderer;
        raycastTarget = true;
    }
}
