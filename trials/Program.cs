namespace Lanternloft.Trials;

static class Program
{
    static int Main(string[] arguments)
    {
        DeviceCulture.SetAside();
        switch (arguments)
        {
            case ["bench", .. var words]:
                Bench(words);
                return 0;
            case ["trial", var name, .. var rest] when All<ITrial>().FirstOrDefault(trial => trial.Name == name) is { } trial:
                return trial.Run(rest, Console.Out) ? 0 : 1;
            default:
                Console.Error.WriteLine("Usage: ./check bench [WORD...] or ./check trial NAME [ARGUMENT...], with these trials:");
                foreach (ITrial trial in All<ITrial>())
                    Console.Error.WriteLine($"  {trial.Name,-20} {trial.Summary}");
                return 2;
        }
    }

    /// <summary>Runs the benchmarks with one of the words in their class name, or all of them.</summary>
    static void Bench(string[] words)
    {
        foreach (IBenchmark benchmark in All<IBenchmark>().Where(IsWanted).OrderByDescending(benchmark => benchmark.IsHeadline))
            foreach (Figure figure in benchmark.Measure())
                Console.WriteLine(figure);

        bool IsWanted(IBenchmark benchmark) =>
            words is [] || words.Any(word => benchmark.GetType().Name.Contains(word, StringComparison.OrdinalIgnoreCase));
    }

    static IEnumerable<T> All<T>() =>
        typeof(Program).Assembly.GetTypes()
            .Where(type => type.IsAssignableTo(typeof(T)) && !type.IsAbstract)
            .OrderBy(type => type.Name, StringComparer.Ordinal)
            .Select(type => (T)Activator.CreateInstance(type)!);
}
