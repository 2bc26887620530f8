using Lanternloft.Content;

namespace Lanternloft.GameRules;

public static class AmbientBeds
{
    public static readonly AmbientBed Rain =
        new("Rain", new(0xC4CE4DC36021C418, Bytes: 144_734, ContentExt.Ogg, Embedded: false), volume: 0.28f);

    public static readonly AmbientBed Otherland =
        new("Otherland", new(0x11D5A69C786EF893, Bytes: 256_684, ContentExt.Ogg, Embedded: false), volume: 0.138f);
}
