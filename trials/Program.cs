namespace Lanternloft.Trials;

static class Program
{
    const int Misused = 2;

    static int Main(string[] arguments)
    {
        DeviceCulture.SetAside();
        DeviceCulture.Forget();
        switch (arguments)
        {
            case ["bench", .. var words]:
                return Bench(words) ? 0 : Misused;
            case ["trial", var name, .. var rest] when All<ITrial>().FirstOrDefault(trial => trial.Name == name) is { } trial:
                return trial.Run(rest, Console.Out) ? 0 : 1;
            default:
                Console.Error.WriteLine("Usage: ./check bench [WORD...] or ./check trial NAME [ARGUMENT...], with these trials:");
                foreach (ITrial trial in All<ITrial>())
                    Console.Error.WriteLine($"  {trial.Name,-20} {trial.Summary}");
                return Misused;
        }
    }

    /// <summary>Runs the benchmarks with one of the words in their class name, or all of them.</summary>
    /// <returns>False when a word is in none.</returns>
    static bool Bench(string[] words)
    {
        IBenchmark[] all = [.. All<IBenchmark>()];
        if (Array.Find(words, word => !Array.Exists(all, benchmark => IsNamed(benchmark, word))) is { } unknown)
        {
            Console.Error.WriteLine($"There is no benchmark '{unknown}'. There are:");
            foreach (IBenchmark benchmark in all) Console.Error.WriteLine($"  {benchmark.GetType().Name}");
            return false;
        }

        foreach (IBenchmark benchmark in all.Where(IsWanted).OrderByDescending(benchmark => benchmark.IsHeadline))
            foreach (Figure figure in benchmark.Measure())
                Console.WriteLine(figure);
        return true;

        bool IsWanted(IBenchmark benchmark) => words is [] || Array.Exists(words, word => IsNamed(benchmark, word));

        static bool IsNamed(IBenchmark benchmark, string word) =>
            benchmark.GetType().Name.Contains(word, StringComparison.OrdinalIgnoreCase);
    }

    static IEnumerable<T> All<T>() =>
        typeof(Program).Assembly.GetTypes()
            .Where(type => type.IsAssignableTo(typeof(T)) && !type.IsAbstract)
            .OrderBy(type => type.Name, StringComparer.Ordinal)
            .Select(type => (T)Activator.CreateInstance(type)!);
}
