using Lanternloft.Foundation;

namespace Lanternloft.Baker;

/// <summary>Moves assets of any kind into numbered bundles. A line holds name, family, bundle and index.</summary>
static class LocationTable
{
    public const string File = "locations.txt";

    public static Dictionary<string, AssetHome> Read(BakeContext context)
    {
        Dictionary<string, AssetHome> homes = [];
        string[] families = Enum.GetNames<AssetBundleMajor>();
        foreach (var (place, words) in context.Exists(File) ? context.ReadRows(File) : [])
        {
            if (words is not [var name, var family, var bundle, var number]
                || !byte.TryParse(bundle, out byte minor) || !ushort.TryParse(number, out ushort index))
                context.Error(place, "A line holds an asset, a bundle family and two numbers, such as 'Teapot Gift 0 17'.");
            else if (!families.Contains(family))
                context.Unknown(place, "bundle family", family, families);
            else if (!homes.TryAdd(name, AssetHome.At(Enum.Parse<AssetBundleMajor>(family), minor, index)))
                context.Error(place, $"The asset '{name}' is given two locations.");
            else
                context.Expect(place, typeof(Asset), name);
        }
        return homes;
    }
}
