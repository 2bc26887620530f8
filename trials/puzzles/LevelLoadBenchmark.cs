using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Trials;

sealed class LevelLoadBenchmark : IBenchmark
{
    public IEnumerable<Figure> Measure()
    {
        var largest = new NonogramLevel(NonogramTrack.Venue, NonogramLevelIndex.First);
        double milliseconds = Timing.MillisecondsOf(() =>
        {
            NonogramTexture.Reset();
            NonogramLevelLoader.CreateLevelData(largest, preferEasy: false);
        });
        yield return new("Levels: a 20 x 20 one out of its file's bytes", milliseconds, "ms", "under 0.2 ms");
    }
}
