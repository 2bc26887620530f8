using System.ComponentModel;
using System.Diagnostics;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Lanternloft.Baker;

/// <summary>
/// Runs assets/sound/render.mjs for whatever the cache lacks. With nothing changed, Node.js is not even started.
/// </summary>
sealed partial class SoundRenderer(BakeContext context, UserCache cache)
{
    public const string Folder = "sound";
    public const string Script = $"{Folder}/render.mjs";

    public static SourcePlace PlaceOf(string fileAndLine) =>
        fileAndLine.Split(':') is [var file, var line] ? new($"{Folder}/{file}", int.Parse(line)) : new(Script);

    public SoundPlan Plan()
    {
        string key = UserCache.KeyOf(context.Find(Folder, "").Where(path => !path.EndsWith(".md", StringComparison.Ordinal))
            .SelectMany(path => new[] { Encoding.UTF8.GetBytes(path), context.ReadBytes(path) }));
        byte[] json = cache.Get(key, () => Encoding.UTF8.GetBytes(string.Concat(Run("--plan"))));
        return JsonSerializer.Deserialize<SoundPlan>(json, JsonSerializerOptions.Web)!;
    }

    /// <returns>The Ogg Vorbis of each of the plan's files.</returns>
    public Dictionary<string, byte[]> Render(SoundPlan plan)
    {
        context.Status = "another baker is rendering the sound";
        var oggs = cache.GetAll(plan.Files.Values, missing => Render(plan, missing));
        context.Status = null;
        return plan.Files.ToDictionary(file => file.Key, file => oggs[file.Value]);
    }

    IEnumerable<(string Key, byte[] Ogg)> Render(SoundPlan plan, string[] keys)
    {
        string[] files = [.. plan.Files.Keys.Where(file => keys.Contains(plan.Files[file]))];
        DirectoryInfo output = Directory.CreateTempSubdirectory("lanternloft-sound-");
        int done = 0;
        try
        {
            ShowProgress();
            foreach (string file in Run(["--out", output.FullName, .. files]))
            {
                done++;
                ShowProgress();
                yield return (plan.Files[file], File.ReadAllBytes(Path.Combine(output.FullName, file)));
            }
        }
        finally
        {
            output.Delete(recursive: true);
        }

        void ShowProgress() => context.Status = $"{done} of {files.Length} sounds are rendered, which is needed only once";
    }

    /// <summary>The lines that the script prints, as they come.</summary>
    IEnumerable<string> Run(params string[] arguments)
    {
        using Process node = Start(arguments);
        Task<string> complaints = node.StandardError.ReadToEndAsync();
        while (node.StandardOutput.ReadLine() is { } line) yield return line;

        node.WaitForExit();
        if (node.ExitCode != 0) throw Failure(complaints.GetAwaiter().GetResult());
    }

    Process Start(string[] arguments)
    {
        try
        {
            return Process.Start(new ProcessStartInfo("node", [context.FullPath(Script), .. arguments])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
        }
        catch (Win32Exception error)
        {
            throw new BakeException(new(Script), $"The sound is rendered by Node.js, which did not start: {error.Message}");
        }
    }

    BakeException Failure(string complaints)
    {
        BakeException[] mistakes =
        [
            .. Mistake().Matches(complaints)
                .Select(line => new BakeException(PlaceOf(line.Groups[1].Value), line.Groups[2].Value)),
        ];
        if (mistakes is not [.. var others, var last]) return new(new(Script), $"The renderer failed. {complaints.Trim()}");

        context.Result.Problems.AddRange(others.Select(mistake => mistake.Problem));
        return last;
    }

    [GeneratedRegex(@"^([\w/]+\.txt:\d+): (.+?)\r?$", RegexOptions.Multiline)]
    private static partial Regex Mistake();
}
