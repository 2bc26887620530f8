namespace Lanternloft.Text;

/// <summary>
/// What the text code must answer, bit for bit, on every machine. The head of the shipped file describes its records.
/// </summary>
public sealed class TextCoreGolden
{
    /// <summary>The <see cref="RawAsset"/> that ships with the game.</summary>
    public const string BuiltInName = "TextCoreGolden";

    readonly Dictionary<int, GoldenSpec> _specsById = [];
    readonly Dictionary<int, GoldenString> _stringsById = [];

    public List<string> Header { get; } = [];
    public Dictionary<Lang, (float Header, float MainText)> Widths { get; } = [];
    public List<GoldenSpec> Specs { get; } = [];
    public List<GoldenString> Strings { get; } = [];
    public Dictionary<(int Spec, int String), GoldenOutput> Outputs { get; } = [];
    public Lang? DrawnIn { get; private set; }
    public int StripWidth { get; private set; }
    public int StripHeight { get; private set; }
    public int SpriteCells => StripHeight == 0 ? 0 : StripWidth / StripHeight;
    public List<GoldenShrink> Shrinks { get; } = [];
    public List<GoldenQuads> Quads { get; } = [];
    public List<GoldenSprite> Sprites { get; } = [];
    public List<GoldenCell> Cells { get; } = [];
    public List<GoldenForm> Forms { get; } = [];

    /// <exception cref="FormatException">It names the first line that is wrong.</exception>
    public static TextCoreGolden Parse(string content)
    {
        var golden = new TextCoreGolden();
        foreach ((int index, string line) in content.Split('\n').Index())
        {
            try
            {
                if (line is ['#', ' ', .. var header]) golden.Header.Add(header);
                else if (line != "") golden.Read(new GoldenFields(line));
            }
            catch (Exception error)
            {
                throw new FormatException($"golden line {index + 1}: {error.Message}", error);
            }
        }
        return golden;
    }

    public IEnumerable<(GoldenSpec Spec, GoldenString String)> Runs() =>
        from spec in Specs from text in Strings where (text.SpecId ?? spec.Id) == spec.Id select (spec, text);

    /// <summary>Where the file says nothing, the text stays as it is and nothing throws.</summary>
    public GoldenOutput Expected(GoldenSpec spec, GoldenString text) => Expected((spec.Id, text.Id));

    GoldenOutput Expected((int Spec, int String) run) => Outputs.GetValueOrDefault(run) ?? new(_stringsById[run.String].Text);

    void Read(GoldenFields fields)
    {
        switch (fields.Word())
        {
            case "spec": Add(GoldenSpec.Parse(fields)); break;
            case "str": Add(GoldenString.Parse(fields)); break;
            case "out": ReadOutput((fields.Int(), fields.Int()), fields); break;
            case "throw": ReadThrown((fields.Int(), fields.Int()), fields); break;
            case "suffix": _specsById[fields.Int()].Suffixes[fields.Name<Lang>()] = fields.Text(); break;
            case "lang": Widths[fields.Name<Lang>()] = (fields.Float(), fields.Float()); break;
            case "strip": (StripWidth, StripHeight) = (fields.Int(), fields.Int()); break;
            case "drawn": DrawnIn = fields.Name<Lang>(); break;
            case "shrink": Shrinks.Add(GoldenShrink.Parse(fields)); break;
            case "quads": Quads.Add(GoldenQuads.Parse(fields)); break;
            case "sprite": Sprites.Add(GoldenSprite.Parse(fields)); break;
            case "cell": Cells.Add(GoldenCell.Parse(fields)); break;
            case "form": Forms.Add(GoldenForm.Parse(fields)); break;
            case var kind: throw new FormatException($"unknown record '{kind}'");
        }
    }

    void Add(GoldenSpec spec) => Specs.Add(_specsById[spec.Id] = spec);

    void Add(GoldenString text) => Strings.Add(_stringsById[text.Id] = text);

    void ReadOutput((int Spec, int String) run, GoldenFields fields)
    {
        string input = _stringsById[run.String].Text;
        string output = fields.Ahead is ['@', .. var breaks]
            ? GoldenText.ApplyBreaks(input, breaks)
            : GoldenText.Apply(input, fields.Int(), fields.Int(), fields.Text());
        Outputs[run] = Expected(run) with { Text = output };
    }

    void ReadThrown((int Spec, int String) run, GoldenFields fields) =>
        Outputs[run] = Expected(run) with { Threw = fields.Word() };
}
