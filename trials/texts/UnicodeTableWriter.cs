using System.Text;
using Lanternloft.Text;
using static Lanternloft.Trials.UnicodeData;

namespace Lanternloft.Trials;

/// <summary>Writes the source of the tables that <see cref="TextBidiData"/> reads.</summary>
sealed class UnicodeTableWriter(UnicodeData unicode)
{
    const int Units = 0x10000;

    // The classes of unassigned code points stand in comments of the data file, which the package has dropped.
    static readonly (Range Range, BidiClass Class)[] _reserved =
    [
        (0x0590..0x0600, BidiClass.R), (0x0600..0x07C0, BidiClass.AL), (0x07C0..0x0860, BidiClass.R),
        (0x0860..0x0900, BidiClass.AL), (0x20A0..0x20D0, BidiClass.ET), (0xFB1D..0xFB50, BidiClass.R),
        (0xFB50..0xFDD0, BidiClass.AL), (0xFDF0..0xFE00, BidiClass.AL), (0xFE70..0xFF00, BidiClass.AL),
    ];

    readonly StringBuilder _tables = new();

    readonly Dictionary<int, string[]> _decompositions = unicode.Rows("UnicodeData")
        .Where(row => Field(row, "characterDecompositionMapping") is not null)
        .ToDictionary(row => Hex(Field(row, "codepoint")), row => Field(row, "characterDecompositionMapping")!.Split(' '));

    public string Write()
    {
        var classes = new BidiClass[Units];
        foreach ((Range range, BidiClass type) in _reserved) classes.AsSpan(range).Fill(type);
        unicode.Fill(classes, "extracted/DerivedBidiClass", "class");
        AddRanges("ClassStarts", "Classes", [.. classes.Select(type => (int)type)]);

        var joinings = new JoiningType[Units];
        unicode.Fill(joinings, "extracted/DerivedJoiningType", "type");
        AddRanges("JoiningStarts", "Joinings", [.. joinings.Select(type => (int)type)]);

        AddMirrors();
        AddBrackets();
        AddForms();
        return $$"""
            // Written by "./check trial bidi write" from the Unicode Character Database {{UnicodeData.Version}}, © Unicode, Inc.
            // Do not edit it.
            namespace Lanternloft.Text;

            static class UnicodeTables
            {{{_tables}}}

            """;
    }

    void AddRanges(string startsName, string valuesName, int[] values)
    {
        int[] starts = [.. Enumerable.Range(0, Units).Where(unit => unit == 0 || values[unit] != values[unit - 1])];
        Add(startsName, starts);
        Add(valuesName, starts.Select(start => values[start]), isUnits: false);
    }

    void AddMirrors()
    {
        List<(int Unit, int Mirror)> rows =
        [
            .. unicode.Read("BidiMirroring").EnumerateObject()
                .Select(row => (Hex(row.Name), Hex(row.Value.GetString()))).Order(),
        ];
        Add("Mirrored", rows.Select(row => row.Unit));
        Add("Mirrors", rows.Select(row => row.Mirror));
    }

    void AddBrackets()
    {
        List<(int Unit, int Other, bool Opens)> rows =
        [
            .. unicode.Rows("BidiBrackets")
                .Select(row => (Hex(Field(row, "codepoint")), Hex(Field(row, "bracket")), Field(row, "type") == "o")).Order(),
        ];
        Add("Brackets", rows.Select(row => row.Unit));
        Add("BracketKeys", rows.Select(row => Canonical(row.Opens ? row.Unit : row.Other)));
        Add("BracketTypes", rows.Select(row => (int)(row.Opens ? BidiBracketType.Open : BidiBracketType.Close)), isUnits: false);

        int Canonical(int unit) => _decompositions.GetValueOrDefault(unit) is [var same] ? Hex(same) : unit;
    }

    void AddForms()
    {
        SortedDictionary<int, int[]> forms = [];
        foreach ((int shaped, string[] parts) in _decompositions)
        {
            if (parts is not [['<', .. var kind, '>'], var letter] || !Enum.TryParse(kind, ignoreCase: true, out ArabicForm form))
                continue;
            forms.TryAdd(Hex(letter), new int[4]);
            forms[Hex(letter)][(int)form] = shaped;
        }
        Add("FormLetters", forms.Keys);
        Add("Forms", forms.Values.SelectMany(four => four));
    }

    void Add(string name, IEnumerable<int> values, bool isUnits = true)
    {
        _tables.Append($"\n    public static ReadOnlySpan<{(isUnits ? "ushort" : "byte")}> {name} =>\n    [\n");
        foreach (int[] line in values.Chunk(isUnits ? 15 : 30))
            _tables.Append($"        {string.Join(' ', line.Select(value => isUnits ? $"0x{value:X4}," : $"{value},"))}\n");
        _tables.Append("    ];\n");
    }
}
