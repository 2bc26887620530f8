using System.IO.Hashing;
using System.Text;
using Lanternloft.Downloads;

namespace Lanternloft.Baker;

/// <summary>Keeps the result of each successful job while its inputs and the code stay the same.</summary>
sealed class JobCache(string folder, SourceTree sources)
{
    readonly string _jobs = Directory.CreateDirectory(Path.Combine(folder, "jobs")).FullName;
    readonly PayloadStore _payloads = new(Directory.CreateDirectory(Path.Combine(folder, "payloads")).FullName);

    public JobResult? Find(string job, string codeVersion)
    {
        using var reader = SealedFile.Open(PathOf(job));
        if (reader?.ReadString() != codeVersion) return null;

        try
        {
            var result = Read(reader);
            return sources.AreUnchanged(result.Inputs) ? result : null;
        }
        catch (FileNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Returns the same result with its payloads on disk.</summary>
    public JobResult Keep(string job, string codeVersion, JobResult result)
    {
        SealedFile.Write(PathOf(job), writer =>
        {
            writer.Write(codeVersion);
            Write(writer, result);
        });

        using var reader = SealedFile.Open(PathOf(job))!;
        reader.ReadString();
        return Read(reader);
    }

    public void DropAllBut(IEnumerable<string> jobs, IEnumerable<JobResult> results)
    {
        foreach (string stale in Directory.GetFiles(_jobs).Except(jobs.Select(PathOf))) File.Delete(stale);
        _payloads.DropAllBut(results.SelectMany(result => result.Assets.Select(asset => asset.Body)
            .Concat(result.Files.Select(file => file.Content)).Concat(result.Content.Select(content => content.Body))));
    }

    string PathOf(string job) => Path.Combine(_jobs, $"{XxHash3.HashToUInt64(Encoding.UTF8.GetBytes(job)):x16}");

    void Write(AssetWriter writer, JobResult result)
    {
        writer.WritePairs(result.Inputs);
        writer.WriteAll(result.Assets, asset => WriteAsset(writer, asset));
        writer.WriteAll(result.Files, file =>
        {
            writer.Write(file.Path);
            _payloads.Write(writer, file.Content);
        });
        writer.WriteAll(result.Content, content =>
        {
            content.Entry.Write(writer);
            _payloads.Write(writer, content.Body);
        });
        writer.WriteAll(result.Expected, expected => WriteNamed(writer, expected));
    }

    JobResult Read(AssetReader reader) => new()
    {
        Inputs = new(reader.ReadPairs()),
        Assets = reader.ReadAll(() => ReadAsset(reader)),
        Files = reader.ReadAll(() => new BakedFile(reader.ReadString(), _payloads.Read(reader))),
        Content = reader.ReadAll(() => new BakedContent(ContentEntry.Read(reader), _payloads.Read(reader))),
        Expected = reader.ReadAll(() => ReadNamed(reader)),
    };

    void WriteAsset(AssetWriter writer, BakedAsset asset)
    {
        WriteNamed(writer, new(asset.Name, asset.Class, asset.Place));
        writer.WriteValue(asset.Home);
        writer.WriteAll(asset.References, writer.Write);
        _payloads.Write(writer, asset.Body);
    }

    BakedAsset ReadAsset(AssetReader reader)
    {
        var (name, assetClass, place) = ReadNamed(reader);
        var home = reader.ReadValue<AssetHome>();
        return new(name, assetClass, home, place, reader.ReadAll(reader.ReadString), _payloads.Read(reader));
    }

    static void WriteNamed(AssetWriter writer, ExpectedAsset named)
    {
        writer.Write(named.Name);
        writer.Write(ClassNames.Of(named.Class));
        writer.Write(named.Place.File);
        writer.Write(named.Place.Line);
    }

    static ExpectedAsset ReadNamed(AssetReader reader) =>
        new(reader.ReadString(), ClassNames.Find(reader.ReadString(), typeof(Asset)),
            new(reader.ReadString(), reader.ReadInt32()));
}
