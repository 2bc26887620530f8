using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Lanternloft.Engine;

/// <summary>
/// An effect: GLSL text that defines <c>vec4 shade()</c>. The engine's own lie in <c>drawing/shaders</c>, and
/// docs/drawing.md tells how to write one. Each set of keywords is compiled when it is first drawn.
/// </summary>
public sealed partial class Shader : Asset, IStoredAsset<Shader>
{
    const string VertexMark = "#pragma vertex";

    static readonly ConcurrentDictionary<string, Shader> _stock = [];

    readonly Dictionary<string, GpuProgram> _variants = [];
    readonly string _source;
    readonly string _vertexCode;
    readonly string _fragmentCode;

    public Shader(string name, string source)
    {
        (Name, _source) = (name, source);

        string[] stages = source.Split(VertexMark, 2);
        _fragmentCode = Wrap("fragment", stages[0]);
        _vertexCode = Wrap("vertex", stages is [_, var own] ? own : "void prepare() {}");
        Blend = BlendLine().Match(source) is { Success: true } line
            ? Enum.Parse<BlendMode>(line.Groups[1].Value, ignoreCase: true)
            : BlendMode.Over;

        foreach (Match uniform in PropertyLine().Matches(_vertexCode + _fragmentCode))
            Defaults.Set(ShaderProp.Of(uniform.Groups["name"].Value), DefaultOf(uniform));
    }

    /// <summary>The names that <see cref="Get"/> knows.</summary>
    public static IEnumerable<string> StockNames =>
        from file in typeof(Shader).Assembly.GetManifestResourceNames()
        where file.StartsWith("shaders/", StringComparison.Ordinal)
        select Path.GetFileNameWithoutExtension(file);

    public IEnumerable<string> PropertyNames => Enumerable.Range(0, Defaults.Count).Select(i => Defaults[i].Prop.Name);

    internal BlendMode Blend { get; }

    /// <summary>Every property that the text declares, with the value that it has there.</summary>
    internal DrawProps Defaults { get; } = new();

    /// <summary>One of the engine's effects, by the name of its file.</summary>
    public static Shader Get(string name) =>
        _stock.GetOrAdd(name, static name => new(name, ReadFile($"shaders/{name}.glsl")));

    public bool Has(ShaderProp prop) => Defaults.Has(prop);

    // The engine's own effects are stored without their text, so that all materials share one of each.
    public void Write(AssetWriter writer) => writer.Write(_stock.GetValueOrDefault(Name) == this ? "" : _source);

    public static Shader Read(AssetReader reader) => Read(reader.Name, reader);

    internal static Shader Read(string name, AssetReader reader) => reader.ReadString() switch
    {
        "" => StockNames.Contains(name) ? Get(name) : throw new InvalidDataException($"There is no shader '{name}'."),
        var source => new(name, source),
    };

    internal GpuProgram Variant(IEnumerable<string> keywords)
    {
        string head = "#version 330 core\n" + string.Concat(keywords.Select(keyword => $"#define {keyword}\n"));
        if (!_variants.TryGetValue(head, out GpuProgram? program))
            _variants[head] = program = new(this, head + _vertexCode, head + _fragmentCode);
        return program;
    }

    static string Wrap(string stage, string code) => Expand($"""
        #include "{stage}_head"
        #line 1
        {code}
        #include "{stage}_main"
        """);

    static string Expand(string code) =>
        IncludeLine().Replace(code, include => Expand(ReadFile($"includes/{include.Groups[1].Value}.glsl")));

    static string ReadFile(string path)
    {
        Stream? file = typeof(Shader).Assembly.GetManifestResourceStream(path);
        using var reader = new StreamReader(file ?? throw new ArgumentException($"The engine has no file '{path}'."));
        return reader.ReadToEnd();
    }

    static ShaderValue DefaultOf(Match uniform)
    {
        if (uniform.Groups["type"].Value == "mat4") return Matrix4x4.Identity;

        CaptureCollection words = uniform.Groups["number"].Captures;
        float[] numbers = [.. words.Select(word => float.Parse(word.Value, CultureInfo.InvariantCulture))];
        return numbers is [var all] ? new Vector4(all) : new Vector4([.. numbers, 0, 0, 0, 0]);
    }

    [GeneratedRegex("""^#include "(\w+)"\s*$""", RegexOptions.Multiline)]
    private static partial Regex IncludeLine();

    [GeneratedRegex(@"^#pragma blend (\w+)", RegexOptions.Multiline)]
    private static partial Regex BlendLine();

    // Uniforms that start with "u_" are set by the engine itself.
    [GeneratedRegex(
        @"^uniform (?<type>\w+) (?!u_)(?<name>\w+)( = (\w+\()?((?<number>[-+.e\d]+),? ?)+\)?)?;", RegexOptions.Multiline)]
    private static partial Regex PropertyLine();
}
