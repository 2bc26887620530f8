using System.Collections.Concurrent;
using System.Reflection;
using Lanternloft.Foundation;

namespace Lanternloft.Baker;

/// <summary>One bake: plans the jobs, runs those whose sources changed, links the results and updates the folder.</summary>
sealed class Bakery(string sourceFolder, string bakedFolder)
{
    static readonly Assembly Baker = typeof(Bakery).Assembly;

    public IEnumerable<IBakeStep> Steps { get; init; } = Baker.GetTypes()
        .Where(type => !type.IsAbstract && type.IsAssignableTo(typeof(IBakeStep)))
        .Select(type => (IBakeStep)Activator.CreateInstance(type)!);

    /// <summary>Whatever was baked under another version is remade. Builds of the same code have the same module ids.</summary>
    public string CodeVersion { get; init; } = string.Join(' ',
        new[] { Baker, typeof(Asset).Assembly, typeof(B).Assembly }.Select(assembly => assembly.ManifestModule.ModuleVersionId));

    public BakeReport Bake()
    {
        using var folder = new BakedFolder(bakedFolder);
        var sources = new SourceTree(sourceFolder);
        var jobs = Plan(sources);
        string recipe = string.Join('\n', jobs.Select(job => job.Key).Prepend(CodeVersion));
        if (folder.IsCurrent(recipe, sources)) return new(jobs.Count, 0, []);

        var cache = new JobCache(folder.Notes, CodeVersion, sources);
        var results = new JobResult[jobs.Count];
        int jobsRun = 0;

        // Jobs differ greatly in length, so each worker takes one at a time.
        Parallel.ForEach(Partitioner.Create(jobs, EnumerablePartitionerOptions.NoBuffering), (planned, _, i) =>
        {
            if (cache.Find(planned.Key) is not { } result)
            {
                Interlocked.Increment(ref jobsRun);
                result = Run(planned.Job, sources);
                if (result.Problems is []) result = cache.Keep(planned.Key, result);
            }
            results[i] = result;
        });
        cache.DropAllBut(jobs.Select(job => job.Key), results);

        var linking = new BakeContext(sources, "");
        var outputs = new Linker(linking, results).Link();
        JobResult[] all = [.. results, linking.Result];
        var problems = InOrder(all.SelectMany(result => result.Problems));
        if (problems is []) folder.Update(outputs, recipe, all.SelectMany(result => result.Inputs));
        return new(jobs.Count, jobsRun, problems);
    }

    List<(string Key, BakeJob Job)> Plan(SourceTree sources) =>
    [
        .. Steps.SelectMany(step => step.Plan(sources), (step, job) => (Key: $"{step.GetType().Name} {job.Source}", job))
            .OrderBy(planned => planned.Key, StringComparer.Ordinal),
    ];

    static JobResult Run(BakeJob job, SourceTree sources)
    {
        var context = new BakeContext(sources, job.Source);
        try
        {
            job.Run(context);
        }
        catch (BakeException mistake)
        {
            context.Result.Problems.Add(mistake.Problem);
        }
        catch (Exception error)
        {
            context.Error(new(job.Source), $"The baker itself failed here. {error}");
        }
        return context.Result;
    }

    // A mistake in a shared table is met by every job that reads it.
    static List<BakeProblem> InOrder(IEnumerable<BakeProblem> problems) =>
    [
        .. problems.Distinct()
            .OrderBy(problem => problem.Place.File, StringComparer.Ordinal).ThenBy(problem => problem.Place.Line),
    ];
}
