using Lanternloft.Content;

namespace Lanternloft.GameRules;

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
