namespace Lanternloft.Trials;

/// <summary>What many running animators cost a frame, without any drawing.</summary>
public sealed class AnimationBenchmark : IBenchmark
{
    const int Animators = 200;

    static readonly string[] _fields =
        ["anchoredPosition.x", "anchoredPosition.y", "localScale.x", "localScale.y", "localEuler.z"];

    public IEnumerable<Figure> Measure()
    {
        FrameLoop.Start();
        try
        {
            AnimatorGraph graph = Wobbling();
            for (int i = 0; i < Animators; i++) new SceneObject("Wobbler", rect: true).Add<Animator>().Graph = graph;

            return
            [
                new($"{Animators} animators of {_fields.Length} values", Timing.MillisecondsOf(Frame), "ms", "under 0.5 ms"),
                new("Allocated by such a frame", Allocations.Of(Frame), "bytes", "0"),
            ];
        }
        finally
        {
            FrameLoop.Reset();
        }

        static void Frame() => FrameLoop.Update(1 / 60.0);
    }

    static AnimatorGraph Wobbling()
    {
        var curve = new KeyedCurve(new(0, 1), new(0.5f, 2), new(1, 1));
        ClipTrack[] tracks = [.. _fields.Select(field => new ClipTrack(new("", typeof(RectNode), field), curve, []))];
        return new(new GraphLayer([new(NameHash.Of("Wobble"), new(length: 1, loops: true, tracks, events: []))], []));
    }
}
