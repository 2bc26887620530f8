namespace Lanternloft.Text;

/// <summary>Turns the number of a variable into what the line is formatted with: a string, a count or a name.</summary>
public delegate object TextVarProvider(int argument);

/// <summary>Knows the usages that name things of the game.</summary>
public interface ITextVarMaster
{
    /// <summary>None for a usage that it does not know. It is asked again after each change of language.</summary>
    TextVarProvider? CreateProvider(TextUsage usage);
}

/// <summary>Finds the provider of each usage, and keeps it while the language stays.</summary>
public static class TextVarResolver
{
    static readonly object[] _smallCounts = [.. Enumerable.Range(0, 32).Cast<object>()];
    static readonly Dictionary<TextUsage, TextVarProvider> _providers = [];
    static ITextVarMaster? _master;
    static int _generation;

    public static void SetMaster(ITextVarMaster? master)
    {
        _master = master;
        _providers.Clear();
    }

    public static ITextVarMaster GetMaster() => _master
        ?? throw new InvalidOperationException("[TextVarResolver] No provider factory set. Use SetMaster method to set it.");

    public static object Resolve(TextUsage usage, TextVar value) =>
        usage == TextUsage.Literal ? TextLiteral.Escape(value.ToString()) : Get(usage)(value.Int ?? 0);

    public static TextVarProvider Get(TextUsage usage)
    {
        if (_generation != LangPack.Generation) _providers.Clear();
        _generation = LangPack.Generation;

        if (_providers.TryGetValue(usage, out TextVarProvider? provider)) return provider;

        provider = TryCreateGlobalTextProvider(usage) ?? GetMaster().CreateProvider(usage);
        return _providers[usage] = provider ?? ErrorProvider(usage);
    }

    static TextVarProvider? TryCreateGlobalTextProvider(TextUsage usage) => usage switch
    {
        TextUsage.Identity => count => (uint)count < _smallCounts.Length ? _smallCounts[count] : count,
        TextUsage.TimeWithHours => seconds => TimeSpanFormatter.FormatTimeSpan(new(seconds), dropHourAfterDay: false),
        TextUsage.Time => seconds => TimeSpanFormatter.FormatTimeSpan(new(seconds), dropHourAfterDay: true),
        TextUsage.TimeNumeric => seconds => new Second(seconds).Str_HHMMSS(optionalHour: true),
        TextUsage.TimePrimeUnit => seconds => TimeSpanFormatter.FormatPrime(new(seconds)),
        TextUsage.MonthNameLong => month => MonthDayFormatter.NameLong((Month)month),
        TextUsage.MonthNameShort => month => MonthDayFormatter.NameShort((Month)month),
        TextUsage.MonthDayNumeric => date => DateFormatter.FormatMonthDayNumeric(new((ushort)date)),
        TextUsage.MonthDay => date => MonthDayFormatter.Format(new((ushort)date)),
        TextUsage.DateTimeNumeric => time => DateFormatter.FormatDateTimeNumeric(new StandardTime((uint)time).ToLocal()),
        TextUsage.DateShort => date => DateFormatter.FormatShortDate(new GameDate((ushort)date)),
        _ => null,
    };

    static TextVarProvider ErrorProvider(TextUsage usage)
    {
        L.E($"No text provider for usage: {(uint)usage}");
        return argument => argument == 0 ? "ERROR" : $"ERROR ({argument})";
    }
}
