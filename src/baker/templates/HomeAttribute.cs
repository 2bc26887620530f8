using System.Xml.Linq;
using Lanternloft.Foundation;

namespace Lanternloft.Baker;

/// <summary><c>at="major minor index"</c> puts a template or data asset into a numbered bundle.</summary>
static class HomeAttribute
{
    public const string Name = "at";

    public static AssetHome Read(XElement element)
    {
        if (element.Attribute(Name) is not { } at) return default;

        return PlainText.Words(at.Value) is [var major, var minor, var index]
            && byte.TryParse(major, out byte family) && Enum.IsDefined((AssetBundleMajor)family)
            && byte.TryParse(minor, out byte bundle) && ushort.TryParse(index, out ushort entry)
                ? AssetHome.At((AssetBundleMajor)family, bundle, entry)
                : throw at.Mistake($"'{at.Value}' is no location; write the numbers of a bundle family, a bundle and an index.");
    }
}
