using Lanternloft.UI;

namespace Lanternloft.Trials;

/// <summary>What looping cue sheets cost a frame, with the ends of their tweens and the starts of their rounds.</summary>
public sealed class CueBenchmark : IBenchmark
{
    const int Players = 100;
    const int FramesOfSeveralRounds = 120;

    public IEnumerable<Figure> Measure()
    {
        FrameLoop.Start();
        try
        {
            CueSheet sheet = Hopping();
            for (int i = 0; i < Players; i++)
            {
                new SceneObject("Hopper", rect: true).Add<CuePlayer>(
                    player => (player.Sheet, player.AutoPlaySeq) = (sheet, sheet.Seqs[0].Key));
            }

            return
            [
                new($"{Players} looping cue sheets of 4 tweens", Timing.MillisecondsOf(Frame), "ms", "under 0.5 ms"),
                new("Allocated by two seconds of them", Allocations.Of(Rounds), "bytes", "0"),
            ];
        }
        finally
        {
            FrameLoop.Reset();
        }

        static void Frame() => FrameLoop.Update(1 / 60.0);

        static void Rounds()
        {
            for (int i = 0; i < FramesOfSeveralRounds; i++) Frame();
        }
    }

    static CueSheet Hopping()
    {
        const int Ticks = CueEntry.TimeTicksPerSec / 4;

        byte afterFirst = CueEntry.PackTrigger(CueTrigger.After, 0);
        CueEntry[] entries =
        [
            Tween(TweenAnimType.AnchorY, trigger: 0, to: 8000), Tween(TweenAnimType.RotateZ, trigger: 0, to: 2000),
            Tween(TweenAnimType.AnchorY, afterFirst, to: 0), Tween(TweenAnimType.PunchScale, afterFirst, to: 800),
        ];
        var hop = new CueSeq(CueKey.Of("Hop"), entries)
        {
            AwaitMask = new BitField64(0b1111),
            LengthTicks = 2 * Ticks,
            Loop = true,
            RandomPhase = true,
        };
        return new() { Targets = [new(default, CueTargetType.Rect)], Seqs = [hop] };

        static CueEntry Tween(TweenAnimType type, byte trigger, int to) => new(Delay: 0, (CueKind)type, Target: 0, trigger,
            CueTweenData0.Duration.Pack(Ticks) | CueTweenData0.Ease.Pack((int)Ease.OutQuad) | CueTweenData0.Loops.Pack(1), to, 0);
    }
}
