using System.Text.RegularExpressions;
using Lanternloft.UI;

namespace Lanternloft.Baker;

/// <summary>Reads the rest of a line such as <c>Ribbon scale from 0 0.3s OutBack</c>, and packs it.</summary>
sealed class CueTweenReader(SheetBuilder sheet, CueLine line, CueTarget target, CueProperty property)
{
    const string Rest = "rest";
    const int DefaultSwings = 10;

    static readonly Regex _ease = new(@"^(\w+)(?:\(([^,]+)(?:,([^,]+))?\))?$");

    public static IEnumerable<string> Options => ["times", "forever", "yoyo", "swings", .. Enum.GetNames<Ease>()];

    TweenAnimType Anim => property.Anim;

    public CueAction Read()
    {
        if (Anim.IsSpecial()) return Timed(Swinging());
        if (line.TakeIf("to")) return Timed(Valued(line.Take("a value")));
        if (line.TakeIf("by")) return Timed(Relative(line.Take("a distance")));

        bool jumpsEarly = line.TakeIf("from");
        CueEntry jump = Valued(line.Take("a value"));
        string end = line.TakeIf("to") ? line.Take("a value")
            : jumpsEarly ? Rest
            : throw line.Mistake("Say how it moves: 'to A', 'by A', 'from A' or 'A to B'.");
        return Timed(Valued(end)) with { Jump = WithTiming(jump, ticks: 0, Ease.Linear, loops: 1), JumpsEarly = jumpsEarly };
    }

    static CueEntry WithTiming(CueEntry entry, int ticks, Ease ease, int loops) => entry with
    {
        Data0 = entry.Data0 | CueTweenData0.Duration.Pack(ticks) | CueTweenData0.Ease.Pack((int)ease)
            | CueTweenData0.Loops.Pack(loops),
    };

    CueAction Timed(CueEntry entry)
    {
        int ticks = line.NextIsDuration || Anim.IsSpecial() ? line.TakeDuration() : 0;
        var (ease, factor) = line.Next is [>= 'A' and <= 'Z', ..] ? ReadEase() : (Ease.OutQuad, 0);
        if (Anim.IsSpecial() && line.TakeIf("swings")) entry = entry with { Data2 = PackY(line.Number(line.Take("a number"))) };

        int loops = line.TakeIf("forever") ? 0 : line.TakeIf("times") ? ReadCount() : 1;
        bool yoyo = line.TakeIf("yoyo");
        if (yoyo && loops == 1) loops = 2;
        if (loops != 1 && ticks == 0) throw line.Mistake("What repeats needs a duration, such as 0.3s.");

        entry = entry with
        {
            Data0 = entry.Data0 | CueTweenData0.LoopType.Pack((int)(yoyo ? LoopType.Yoyo : LoopType.Restart)),
            Data2 = entry.Data2 | CueTweenData2.Factor.Pack(factor),
        };
        return new(WithTiming(entry, ticks, ease, loops), ticks * loops);
    }

    int ReadCount() => int.TryParse(line.Take("a count"), out int count) && count > 0 && count <= CueTweenData0.Loops.Max
        ? count
        : throw line.Mistake($"'times' takes a whole number from 1 to {CueTweenData0.Loops.Max}.");

    (Ease Ease, int Factor) ReadEase()
    {
        string word = line.Take("an ease");
        GroupCollection parts = _ease.Match(word).Groups;
        if (!Enum.TryParse(parts[1].Value, out Ease ease)) throw line.Unknown("ease", word, Enum.GetNames<Ease>());

        float[] numbers = [.. parts.Values.Skip(2).Where(part => part.Success).Select(part => line.Number(part.Value))];
        return (ease, numbers) switch
        {
            (Ease.Curve, [var first, var last]) => (ease, sheet.IndexOfCurve(new(first, last))),
            (Ease.Curve, _) => throw line.Mistake("A curve takes its slopes at the start and at the end, as in Curve(3,0)."),
            (_, []) => (ease, CueTweenData2.FactorTicksPerUnit),
            ( >= Ease.InElastic and <= Ease.InOutBack, [>= 0 and <= 63 and var strength]) =>
                (ease, (int)MathF.Round(strength * CueTweenData2.FactorTicksPerUnit)),
            _ => throw line.Mistake("Only back and elastic eases take a strength, from 0 to 63, as in OutBack(1.5)."),
        };
    }

    CueEntry Swinging() => Entry(data1: Fixed(line.Number(line.Take("a strength"))), data2: PackY(DefaultSwings));

    CueEntry Relative(string word)
    {
        if (Anim == TweenAnimType.Color || word.Contains(Rest)) throw line.Mistake("'by' takes a plain distance.");

        CueEntry entry = Valued(word);
        return entry with { Data0 = entry.Data0 | CueTweenData0.Relative.Pack(1) };
    }

    CueEntry Valued(string word)
    {
        if (word is ['$', .. var name]) return Entry(CueTweenData0.ValueIsVar.Pack(1), sheet.Param(name, line).Value);
        if (Anim == TweenAnimType.Color) return Entry(data1: Rgb(word));

        return (word.Split(','), CueTweenFactory.IsXY(Anim)) switch
        {
            ([var only], false) => Entry(data1: Fixed(Amount(only, axis: 0))),
            ([_] or [_, _], true) and var (parts, _) =>
                Entry(data1: Fixed(Amount(parts[0], axis: 0)), data2: PackY(Amount(parts[^1], axis: 1))),
            _ => throw line.Mistake($"'{word}' has too many numbers for this."),
        };
    }

    float Amount(string word, int axis) => !word.StartsWith(Rest) ? line.Number(word) : word[Rest.Length..] switch
    {
        "" => property.Rest(target, line)[axis],
        ['*', .. var factor] => property.Rest(target, line)[axis] * line.Number(factor),
        var offset => property.Rest(target, line)[axis] + line.Number(offset),
    };

    int Rgb(string word)
    {
        Vector4 rest = word == Rest ? Vector4.Round(property.Rest(target, line) * 255) : default;
        Color32 color = word == Rest
            ? new((byte)rest.X, (byte)rest.Y, (byte)rest.Z, 255)
            : sheet.Context.Colors.Parse(line.Place, word);
        return color.R << 16 | color.G << 8 | color.B;
    }

    int Fixed(float amount) => (int)MathF.Round(amount * CueTweenFactory.ParamTicksPerUnit(Anim));

    int PackY(float amount) => CueTweenData2.Y.SignedOf(Fixed(amount)) == Fixed(amount)
        ? CueTweenData2.Y.Pack(Fixed(amount))
        : throw line.Mistake($"{amount} is too large to be stored.");

    CueEntry Entry(int data0 = 0, int data1 = 0, int data2 = 0) =>
        new(Delay: 0, (CueKind)Anim, sheet.IndexOfTarget(target.As(property.Targets[0]), line), Trigger: 0, data0, data1, data2);
}
