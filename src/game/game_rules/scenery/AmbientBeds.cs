using Lanternloft.Downloads;
using Lanternloft.UI;

namespace Lanternloft.GameRules;

/// <summary>A loop of sound that plays under the music.</summary>
public sealed class AmbientBed(string name, ContentFile file, float volume)
{
    public string Name => name;
    public ContentFile File => file;
    public float Volume => volume;

    public override string ToString() => name;
}

/// <summary>The beds of assets/sound/effects/beds.txt.</summary>
public static class AmbientBeds
{
    public static AmbientBed Rain => field ??= Named(nameof(Rain));

    public static AmbientBed Otherland => field ??= Named(nameof(Otherland));

    static AmbientBed Named(string name)
    {
        SoundBank.Bed baked = Array.Find(SoundBank.Shipped.Beds, bed => bed.Name == name);
        return new AmbientBed(name, baked.File, baked.Volume);
    }
}
