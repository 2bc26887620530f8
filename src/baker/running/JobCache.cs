using System.IO.Hashing;
using System.Text;

namespace Lanternloft.Baker;

/// <summary>Keeps the result of each successful job, one file a job, while its inputs and the code stay the same.</summary>
sealed class JobCache(string folder, string codeVersion, SourceTree sources)
{
    public JobResult? Find(string job)
    {
        using var reader = SealedFile.Open(PathOf(job));
        if (reader?.ReadString() != codeVersion) return null;

        var inputs = reader.ReadPairs();
        if (!sources.AreUnchanged(inputs)) return null;

        return new JobResult
        {
            Inputs = new(inputs),
            Assets = reader.ReadAll(() => ReadAsset(reader)),
            Files = reader.ReadAll(() => new BakedFile(reader.ReadString(), reader.ReadArray<byte>())),
            Expected = reader.ReadAll(() => ReadNamed(reader)),
        };
    }

    public void Keep(string job, JobResult result) => SealedFile.Write(PathOf(job), writer =>
    {
        writer.Write(codeVersion);
        writer.WritePairs(result.Inputs);
        writer.WriteAll(result.Assets, asset => WriteAsset(writer, asset));
        writer.WriteAll(result.Files, file =>
        {
            writer.Write(file.Path);
            writer.WriteArray(file.Bytes);
        });
        writer.WriteAll(result.Expected, expected => WriteNamed(writer, expected));
    });

    public void DropAllBut(IEnumerable<string> jobs)
    {
        foreach (string stale in Directory.GetFiles(folder).Except(jobs.Select(PathOf))) File.Delete(stale);
    }

    string PathOf(string job) => Path.Combine(folder, $"{XxHash3.HashToUInt64(Encoding.UTF8.GetBytes(job)):x16}");

    static void WriteAsset(AssetWriter writer, BakedAsset asset)
    {
        WriteNamed(writer, new(asset.Name, asset.Class, asset.Place));
        writer.WriteValue(asset.Home);
        writer.WriteAll(asset.References, writer.Write);
        writer.WriteArray(asset.Body);
    }

    static BakedAsset ReadAsset(AssetReader reader)
    {
        var (name, assetClass, place) = ReadNamed(reader);
        var home = reader.ReadValue<AssetHome>();
        return new(name, assetClass, home, place, reader.ReadAll(reader.ReadString), reader.ReadArray<byte>());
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
