namespace Lanternloft.UI;

/// <summary>Clips and rebuilds what has changed, once a frame before the canvases are drawn.</summary>
public static class UIRebuildQueue
{
    /// <summary>What is dirty after that many passes waits for the next frame, so that nothing can hang the game.</summary>
    internal const int MostPasses = 8;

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

        // The queue may grow meanwhile: a text that fills its font's texture sends all texts of the font here, itself too.
        for (int pass = 0; pass < MostPasses; pass++)
            for (int left = _graphics.Count; left > 0; left--)
                Rebuild(_graphics.Dequeue());
    }

    static void Rebuild(UIGraphic graphic)
    {
        graphic.IsQueued = false;
        RebuildCount++;
        try
        {
            if (graphic.IsAlive() && graphic.IsActive) graphic.Rebuild();
        }
        catch (Exception error)
        {
            EngineLog.Exception(error, graphic);
        }
    }
}
