using Lanternloft.State;

namespace Lanternloft.Trials;

public sealed class SaveBenchmark : IBenchmark
{
    public IEnumerable<Figure> Measure()
    {
        UserData player = LateGamePlayer.Create();
        byte[] save = player.Flat();

        yield return new("Write a late-game player", Timing.MillisecondsOf(() => player.Flat()), "ms", "under 2 ms");
        yield return new("Read a late-game player", Timing.MillisecondsOf(() => UserData.Unflat(save)), "ms", "under 5 ms");
        yield return new("Allocated by that write", Allocations.Of(() => player.Flat()), "bytes", $"the save has {save.Length}");
    }
}
