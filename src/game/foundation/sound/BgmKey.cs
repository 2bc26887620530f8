namespace Lanternloft.Foundation;

/// <summary>Names a tune by the hash of its name.</summary>
public enum BgmKey : uint;

public static class BgmKeyUtils
{
    public static BgmKey HashBgmKey(string name) => (BgmKey)NameHash.Of(name);
    public static BgmKey HashBgmKey(string part1, string part2) => (BgmKey)Djb2.HashAscii(part1, part2);
}
