namespace Lanternloft.Engine;

/// <summary>All canvases and world renderers of the active objects, in the order in which every camera draws them.</summary>
static class DrawOrder
{
    static readonly SortedRun _top = new();
    static readonly List<ISorted> _sorted = [];

    static int? _walkedTreeStamp;

    /// <summary>Sets a flag that decides what a component sorts within, so that the scenes must be walked again.</summary>
    public static void Change(ref bool flag, bool value, Component owner)
    {
        if (flag != value) owner.SceneObject?.NoteTreeChange();
        flag = value;
    }

    public static void Refresh()
    {
        if (_walkedTreeStamp != Scenes.TreeStamp) SceneWalk.Fill(_top);
        _walkedTreeStamp = Scenes.TreeStamp;

        _sorted.Clear();
        _top.SortInto(_sorted);
        foreach (ISorted item in _sorted)
            if (item is Canvas canvas) canvas.NextDepth = 0;
        foreach (ISorted item in _sorted)
            (item as Canvas)?.Sheet.Refresh();
    }

    /// <param name="view">The upright box around what the camera sees of the world.</param>
    public static void Paint(Camera camera, RectF view)
    {
        float pixelsPerUnit = camera.PixelRect.Height / (2 * camera.OrthographicSize);
        foreach (ISorted item in _sorted)
        {
            if (item is WorldRenderer renderer && camera.Shows(renderer.SceneObject.Layer)) renderer.Paint(view, pixelsPerUnit);
            else if (item is Canvas { Sheet: var sheet } && FramePainter.UsesGpu && sheet.Root.IsSeenBy(camera)) sheet.Paint();
        }
    }

    /// <summary>How late the last renderer at or below the node was drawn in the last frame; -1 without one.</summary>
    public static int PlaceOf(Node top) => _sorted.FindLastIndex(item =>
    {
        Node? node = item is WorldRenderer { IsDestroyed: false, Enabled: true } renderer ? renderer.Node : null;
        while (node is not null && node != top) node = node.Parent;
        return node is not null;
    });

    /// <summary>Tells the objects whose renderers came into the view of any camera, or left that of all.</summary>
    public static void ReportVisibility()
    {
        using var items = Snapshot<ISorted>.Take();
        items.Items.AddRange(_sorted);
        foreach (ISorted item in items.Items)
            (item as WorldRenderer)?.ReportVisibility();
    }
}
