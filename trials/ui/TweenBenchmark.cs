using Lanternloft.UI;

namespace Lanternloft.Trials;

/// <summary>What many running tweens cost a frame, without any drawing.</summary>
public sealed class TweenBenchmark : IBenchmark
{
    const int Count = 1000;

    // The usual mix of a screen: things that bob, breathe, glow, pop and turn.
    static readonly TweenDef[] _defs =
    [
        TweenDef.MoveY_DongDong_0_9_4, TweenDef.Scale_Yoyo_1_0_1_05, TweenDef.FadeIn_0_30, TweenDef.Scale_OutBack_0_40_0_70,
        TweenDef.Rotate_Loop_3_0,
    ];

    public IEnumerable<Figure> Measure()
    {
        FrameLoop.Start();
        try
        {
            CanvasGroup[] groups =
                [.. Enumerable.Range(0, Count).Select(_ => new SceneObject("Mover", rect: true).Add<CanvasGroup>())];
            foreach (var (i, group) in groups.Index()) _defs[i % _defs.Length].CreateTween(group).SetLoops(-1, LoopType.Yoyo);

            return
            [
                new($"{Count:N0} running tweens", Timing.MillisecondsOf(Frame), "ms", "under 0.1 ms"),
                new("Allocated by such a frame", Allocations.Of(Frame), "bytes", "0"),
                new("Allocated by a tween from start to end", Allocations.Of(WholeTween), "bytes", "0"),
            ];

            void WholeTween()
            {
                groups[0].TweenFade(1, 0);
                Frame();
            }
        }
        finally
        {
            FrameLoop.Reset();
        }

        static void Frame() => FrameLoop.Update(1 / 60.0);
    }
}
