namespace Lanternloft.Trials;

/// <summary>What objects cost without any drawing: loading and copying a screen, and moving many nodes.</summary>
public sealed class SceneBenchmark : IBenchmark
{
    const int ScreenObjects = 200;
    const int MovingNodes = 2000;

    public IEnumerable<Figure> Measure()
    {
        FrameLoop.Start();
        try
        {
            return [.. MeasureTemplates(), .. MeasureFrames()];
        }
        finally
        {
            FrameLoop.Reset();
        }
    }

    static Figure[] MeasureTemplates()
    {
        var screen = Template.From(Tree(ScreenObjects));
        using var writer = new AssetWriter();
        screen.Write(writer);
        byte[] stored = writer.ToArray();

        double reading = Timing.MillisecondsOf(() => Template.Read(new AssetReader("", stored)));
        double copying = Timing.MillisecondsOf(() => screen.Instantiate(parent: null).DestroyNow());
        return
        [
            new($"Reading a template of {ScreenObjects} objects", reading, "ms", "under 4 ms, a busy frame"),
            new($"Copying, waking and destroying {ScreenObjects} objects", copying, "ms", "under 4 ms, a busy frame"),
        ];
    }

    static Figure[] MeasureFrames()
    {
        Node root = Tree(MovingNodes).Node;
        double moving = Timing.MillisecondsOf(() =>
        {
            FrameLoop.Update(1 / 60.0);
            foreach (Node node in root)
            {
                node.Rect!.AnchoredPosition = new(Clocks.Frame % 100);
                node.LocalEuler = new(0, 0, Clocks.Frame % 360);
                _ = node.WorldStamp;
            }
        });
        return
        [
            new($"Moving and turning {MovingNodes} rectangles", moving, "ms", "under 0.5 ms"),
            new("Allocated by a frame in which nothing happens", Allocations.Of(() => FrameLoop.Update(1 / 60.0)), "bytes", "0"),
        ];
    }

    static SceneObject Tree(int children)
    {
        var root = new SceneObject("Root", rect: true);
        for (int i = 0; i < children; i++) new SceneObject("Element", root.Node, rect: true).Add<ElementRenderer>();
        return root;
    }
}
