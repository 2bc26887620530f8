using System.Reflection;

namespace Lanternloft.Baker;

/// <summary>
/// Hashes of source files, which the project file lists. They let slow results outlast builds that change nothing for them.
/// </summary>
static class CodeHashes
{
    /// <summary>All that makes sprites, meshes and textures of drawings.</summary>
    public static string Art { get; } = Of(nameof(Art));

    /// <summary>What makes pixels of plain SVG.</summary>
    public static string Painter { get; } = Of(nameof(Painter));

    static string Of(string name) =>
        typeof(CodeHashes).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(entry => entry.Key == name).Value!;
}
