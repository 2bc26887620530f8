namespace Lanternloft.Engine;

/// <summary>A file named like a web address: "file://" and then the plain path, in which nothing is escaped.</summary>
public static class FileAddress
{
    const string Scheme = "file://";

    public static string Of(string path) => Scheme + path;

    /// <summary>The path in the address, or null when it names no file.</summary>
    public static string? PathOf(string address) =>
        address.StartsWith(Scheme, StringComparison.OrdinalIgnoreCase) ? address[Scheme.Length..] : null;
}
