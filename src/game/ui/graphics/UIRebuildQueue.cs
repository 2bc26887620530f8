namespace Lanternloft.UI;

/// <summary>Clips and rebuilds what has changed, once a frame before the canvases are drawn.</summary>
public static class UIRebuildQueue
{
    static readonly Queue<UIGraphic> _graphics = [];

    static UIRebuildQueue() => Canvas.Rebuilding += PerformUpdate;

    /// <summary>How many graphics were rebuilt so far. It stands still while the screen does.</summary>
    public static int RebuildCount { get; private set; }

    public static void QueueGraphic(UIGraphic graphic)
    {
        if (graphic.IsQueued || graphic.SceneObject is null || !graphic.IsActive) return;
        graphic.IsQueued = true;
        _graphics.Enqueue(graphic);
    }

    static void PerformUpdate()
    {
        Clipper.PerformClipping();

        // The queue may grow meanwhile: a label that fills its font's texture sends the font's other labels here.
        while (_graphics.TryDequeue(out UIGraphic? graphic))
        {
            try
            {
                if (graphic.IsAlive() && graphic.IsActive) graphic.Rebuild();
            }
            catch (Exception error)
            {
                EngineLog.Exception(error, graphic);
            }
            graphic.IsQueued = false;
            RebuildCount++;
        }
    }
}
