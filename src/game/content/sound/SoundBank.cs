namespace Lanternloft.Content;

/// <summary>What the baker knows of the long sounds: which content file each tune and bed became, and how it is played.</summary>
sealed class SoundBank(BgmTune[] tunes, SoundBank.Bed[] beds) : Asset, IStoredAsset<SoundBank>
{
    static readonly SoundBank _empty = new([], []);
    static SoundBank? _shipped;

    /// <summary>Empty if it cannot be read, which is logged.</summary>
    public static SoundBank Shipped => (_shipped ??= B.LoadSync<SoundBank>(AddressUtils.Of(nameof(SoundBank)))) ?? _empty;

    public BgmTune[] Tunes { get; } = [.. tunes.Order()];

    public Bed[] Beds => beds;

    public void Write(AssetWriter writer)
    {
        writer.WriteList(Tunes, tune =>
        {
            writer.WriteValue(tune.Key);
            writer.Write(tune.Name);
            WriteFile(writer, tune.File);
            writer.WriteValue(tune.Fallback ?? 0);
            writer.Write(tune.Volume);
            writer.Write(tune.Pitch);
            writer.Write(tune.Delay);
            writer.Write(tune.FadeIn);
        });
        writer.WriteList(beds, bed =>
        {
            writer.Write(bed.Name);
            WriteFile(writer, bed.File);
            writer.Write(bed.Volume);
        });
    }

    public static SoundBank Read(AssetReader reader) => new(
        reader.ReadList(() => new BgmTune(
            reader.ReadValue<BgmKey>(), reader.ReadString(), ReadFile(reader),
            Fallback: reader.ReadValue<BgmKey>() is not 0 and var fallback ? fallback : null,
            Volume: reader.ReadSingle(), Pitch: reader.ReadSingle(), Delay: reader.ReadSingle(), FadeIn: reader.ReadSingle())),
        reader.ReadList(() => new Bed(reader.ReadString(), ReadFile(reader), reader.ReadSingle())));

    static void WriteFile(AssetWriter writer, ContentFile file)
    {
        writer.Write(file.Hash);
        writer.Write(file.Bytes);
    }

    static ContentFile ReadFile(AssetReader reader) => new(reader.ReadUInt64(), reader.ReadInt32(), ContentExt.Ogg, Embedded: true);

    public readonly record struct Bed(string Name, ContentFile File, float Volume);
}
