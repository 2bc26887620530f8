using System.Text.RegularExpressions;

namespace Lanternloft.Server;

/// <summary>Serves the baked content files and packs by name, whole or in ranges, as any host of static files would.</summary>
sealed class ContentService(string bakedFolder) : IService
{
    static readonly string[] _folders = ["content", "packs"];

    // Nothing else may become part of a path.
    static readonly Regex _contentName = new(@"\A[0-9a-f]{16}(\.[a-z]+)+\z");

    public string Setting => "contentOrigin";

    public string Root => "c";

    public void Map(IEndpointRouteBuilder routes) => routes.MapGet("{name}", Serve);

    IResult Serve(string name, HttpResponse response)
    {
        if (!_contentName.IsMatch(name) || Find(name) is not { } path) return Results.NotFound();

        // The name is the hash of the bytes, so they never change.
        response.Headers.CacheControl = "public, max-age=31536000, immutable";
        return Results.File(path, "application/octet-stream", enableRangeProcessing: true);
    }

    string? Find(string name) =>
        _folders.Select(folder => Path.GetFullPath(Path.Combine(bakedFolder, folder, name))).FirstOrDefault(File.Exists);
}
