using Lanternloft.Downloads;

namespace Lanternloft.UI;

/// <summary>What the baker made of assets/sound: the content file of each tune and bed, and the names of the effects.</summary>
sealed class SoundBank(BgmTune[] tunes, SoundBank.Bed[] beds, SoundBank.Effect[] effects) : Asset, IStoredAsset<SoundBank>
{
    static readonly SoundBank _empty = new([], [], []);
    static SoundBank? _shipped;

    /// <summary>Empty if it cannot be read, which is logged.</summary>
    public static SoundBank Shipped => (_shipped ??= B.LoadSync<SoundBank>(AddressUtils.Of(nameof(SoundBank)))) ?? _empty;

    public BgmTune[] Tunes { get; } = [.. tunes.Order()];

    public Bed[] Beds => beds;

    public Effect[] Effects => effects;

    public void Write(AssetWriter writer)
    {
        writer.WriteList(Tunes, tune =>
        {
            writer.WriteValue(tune.Key);
            writer.Write(tune.Name);
            tune.File.Write(writer);
            writer.WriteValue(tune.Fallback ?? 0);
            writer.Write(tune.Volume);
            writer.Write(tune.Pitch);
            writer.Write(tune.Delay);
            writer.Write(tune.FadeIn);
        });
        writer.WriteList(beds, bed =>
        {
            writer.Write(bed.Name);
            bed.File.Write(writer);
            writer.Write(bed.Volume);
        });
        writer.WriteList(effects, effect =>
        {
            writer.Write(effect.Name);
            writer.Write(effect.Topic);
        });
    }

    public static SoundBank Read(AssetReader reader) => new(
        reader.ReadList(() => new BgmTune(
            reader.ReadValue<BgmKey>(), reader.ReadString(), ContentFile.Read(reader),
            Fallback: reader.ReadValue<BgmKey>() is not 0 and var fallback ? fallback : null,
            Volume: reader.ReadSingle(), Pitch: reader.ReadSingle(), Delay: reader.ReadSingle(), FadeIn: reader.ReadSingle())),
        reader.ReadList(() => new Bed(reader.ReadString(), ContentFile.Read(reader), reader.ReadSingle())),
        reader.ReadList(() => new Effect(reader.ReadString(), reader.ReadString())));

    public readonly record struct Bed(string Name, ContentFile File, float Volume);

    /// <param name="Topic">The name of the file that holds its recipe.</param>
    public readonly record struct Effect(string Name, string Topic);
}
