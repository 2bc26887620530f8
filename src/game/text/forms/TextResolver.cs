using System.Globalization;
using System.Text;

namespace Lanternloft.Text;

/// <summary>Says a form in the language in use. A form that lacks one of its variables says nothing.</summary>
public static class TextResolver
{
    static readonly CountArg _first = new(), _second = new();

    public static string Resolve(in TextForm form)
    {
        if (!IsComplete(form)) return "";
        if (form.Var1Usage == 0) return LangPack.Text(form.Base);

        object first = TextVarResolver.Resolve(form.Var1Usage, form.Var1Value);
        if (form.Base.IsInvalid) return first.ToString()!;

        string line = LangPack.Text(form.Base);
        return form.Var2Usage == 0
            ? Formatter.Format(line, first)
            : Formatter.Format(line, first, TextVarResolver.Resolve(form.Var2Usage, form.Var2Value));
    }

    /// <summary>Appends what <see cref="Resolve"/> gives. It allocates nothing while all variables are plain numbers.</summary>
    public static StringBuilder Append(StringBuilder text, in TextForm form)
    {
        if (form is not { Var1Usage: TextUsage.Identity, Var2Usage: 0 or TextUsage.Identity } || !IsComplete(form))
            return text.Append(Resolve(form));

        (_first.Count, _second.Count) = (form.Var1Value.Int ?? 0, form.Var2Value.Int ?? 0);
        string line = form.Base.IsInvalid ? "{0}" : LangPack.Text(form.Base);
        return form.Var2Usage == 0
            ? text.AppendFormat(CultureInfo.InvariantCulture, line, _first)
            : text.AppendFormat(CultureInfo.InvariantCulture, line, _first, _second);
    }

    static bool IsComplete(in TextForm form)
    {
        bool hasFirst = form.Var1Usage != 0 && form.Var1Value.IsValid;
        if (form.Base.IsInvalid) return hasFirst && form.Var2Usage == 0;

        return form.Var2Usage == 0 ? hasFirst || form.Var1Usage == 0 : hasFirst && form.Var2Value.IsValid;
    }

    /// <summary>A number that writes itself and its plural straight into a builder, without a box or a string.</summary>
    sealed class CountArg : ISpanFormattable
    {
        public int Count { get; set; }

        public bool TryFormat(Span<char> destination, out int written, ReadOnlySpan<char> format, IFormatProvider? provider)
        {
            if (!format.Contains('~')) return Count.TryFormat(destination, out written, format, provider);

            ReadOnlySpan<char> word = FormatterUtils.IsPlural(format)
                ? FormatterUtils.SelectPlural(format, Count, LangPack.Lang.Plural())
                : ToString(format.ToString(), provider);
            written = word.Length;
            return word.TryCopyTo(destination);
        }

        public string ToString(string? format, IFormatProvider? provider) => Formatter.Instance.Format(format, Count, provider);
    }
}
