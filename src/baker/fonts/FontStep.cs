using System.Globalization;
using Lanternloft.Foundation;

namespace Lanternloft.Baker;

/// <summary>Ships the font files of faces.txt with their licences, and makes the fonts of fonts.txt from them.</summary>
sealed class FontStep : IBakeStep
{
    const string FaceTable = "fonts/faces.txt";
    const string FontTable = "fonts/fonts.txt";

    public IEnumerable<BakeJob> Plan(SourceTree sources) =>
        File.Exists(sources.FullPath(FontTable)) ? [new(FaceTable, ShipFaces), new(FontTable, BakeFonts)] : [];

    /// <summary>The files of all faces; none where the sources have no fonts.</summary>
    public static IEnumerable<string> FaceFiles(BakeContext context) =>
        context.Exists(FaceTable) ? ReadFaces(context).Select(face => face.Source) : [];

    static void ShipFaces(BakeContext context)
    {
        List<FaceRow> faces = ReadFaces(context);
        foreach (FaceRow face in faces)
        {
            if (!context.Exists(face.Source))
                throw new BakeException(face.Place, $"The font file '{face.Source}' is missing; run 'npm ci' in assets/fonts.");
            context.AddFile(face.Shipped.File, context.ReadBytes(face.Source));
        }

        foreach (string package in faces.Select(face => face.PackageFolder).Distinct())
            context.AddFile($"licences/{Path.GetFileName(package)}.txt", context.ReadBytes($"{package}/LICENSE_FONT"));
    }

    static void BakeFonts(BakeContext context)
    {
        List<FaceRow> faces = ReadFaces(context);
        List<string> known = [.. faces.Select(face => face.Name)];
        foreach ((SourcePlace place, string[] words) in context.ReadRows(FontTable))
        {
            if (words is not [var name, var theme, var lineHeight, .. var own])
                throw new BakeException(place, "A font needs a name, a theme number or -, a line height and its faces.");
            foreach (string unknown in own.Except(known))
                context.Unknown(place, "face", unknown, known);

            FontFace[] order = [.. own.Intersect(known).Union(known).Select(face => faces[known.IndexOf(face)].Shipped)];
            AssetHome home = theme == "-"
                ? default
                : AssetHome.At(AssetBundleMajor.ThemeFont, Number<byte>(theme, place), 0);
            context.Add(new Font(order, Number<float>(lineHeight, place)) { Name = name }, home, place);
        }
    }

    static List<FaceRow> ReadFaces(BakeContext context) =>
    [
        .. context.ReadRows(FaceTable).Select(row => row.Words is [var name, var rounding, var package, var file]
            ? new FaceRow(row.Place, name, Number<float>(rounding, row.Place), $"fonts/node_modules/{package}", file)
            : throw new BakeException(row.Place, "A face needs a name, a rounding, a package and a file.")),
    ];

    static T Number<T>(string word, SourcePlace place) where T : IParsable<T> =>
        T.TryParse(word, CultureInfo.InvariantCulture, out T? number)
            ? number
            : throw new BakeException(place, $"'{word}' is not a number that fits here.");

    sealed record FaceRow(SourcePlace Place, string Name, float Rounding, string PackageFolder, string File)
    {
        public string Source => $"{PackageFolder}/{File}";
        public FontFace Shipped => new($"fonts/{Path.GetFileName(File)}", Rounding);
    }
}
