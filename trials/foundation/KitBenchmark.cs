namespace Lanternloft.Trials;

/// <summary>The foundation's calls that views make in every frame or for every cell.</summary>
public sealed partial class KitBenchmark : IBenchmark
{
    const int Calls = 1000;

    internal sealed partial class Presenter(IPref prefs)
    {
        [Inject] DisposeSink _sink;

        public (IPref, DisposeSink) Services => (prefs, _sink);
    }

    public IEnumerable<Figure> Measure()
    {
        var scheme = new InstallScheme();
        scheme.Bind<IPref, TransientPref>();
        scheme.Bind<DisposeSink>();
        DiContainer session = new InstallScheme().Build(scheme.Build(null, out _), out _);
        PrefBool music = session.Resolve<IPref>().Bool("Music");

        yield return Time("Resolve a service of the parent scope", () => session.Resolve<IPref>());
        yield return Time("Construct and inject a class with two services", () => session.Instantiate<Presenter>());
        yield return Time("Read the game's clock", () => Chrono.Now());
        yield return Time("Read a preference", () => _ = music.Value);
    }

    static Figure Time(string name, Action call)
    {
        double milliseconds = Timing.MillisecondsOf(() =>
        {
            for (int i = 0; i < Calls; i++) call();
        });
        return new Figure(name, milliseconds / Calls * 1e6, "ns", "under 1000 ns");
    }
}
