namespace Lanternloft.Text;

/// <summary>
/// What a label says, in no language yet: a line, and up to two variables whose usage tells how each becomes text. Without a
/// line it is the first variable alone.
/// </summary>
public readonly record struct TextForm(
    TextKey Base, TextUsage Var1Usage = 0, TextUsage Var2Usage = 0, TextVar Var1Value = default, TextVar Var2Value = default)
{
    public TextForm(int number) : this(default, TextUsage.Identity, Var1Value: number) { }

    public bool IsDefault => Base.IsInvalid && Var1Usage == 0 && Var2Usage == 0;

    public bool NotDefault => !IsDefault;

    /// <summary>A text as it stands, in which nothing counts as a tag. All that a player typed or pasted is shown so.</summary>
    public static TextForm Literal(string text) => new(default, TextUsage.Literal, Var1Value: text);

    public static TextForm Var(TextUsage usage, int value) => new(default, usage, Var1Value: value);

    public static TextForm Formatted(TextKey key, int number) => new(key, TextUsage.Identity, Var1Value: number);

    public static TextFormBuilder Build(TextKey key) => new(key);

    public override string ToString() => $"[{Base}, {(uint)Var1Usage}→{Var1Value}, {(uint)Var2Usage}→{Var2Value}]";

    public static implicit operator TextForm(TextKey key) => new(key);
}

/// <summary>The value of a variable: a number, a text, or nothing yet.</summary>
public readonly record struct TextVar(int? Int, string? Str)
{
    public bool IsValid => Int is not null || Str is not null;

    public bool IsInvalid => !IsValid;

    public override int GetHashCode() => Str?.GetHashCode() ?? Int ?? 0;

    public override string ToString() => Str ?? Int?.ToString() ?? "null";

    public static implicit operator TextVar(int number) => new(number, null);
    public static implicit operator TextVar(string text) => new(null, text);
}

/// <summary>Gives a line its variables in order: <c>Form(key).Var_CatName(cat).Var(3)</c>.</summary>
public readonly struct TextFormBuilder(TextForm form)
{
    readonly TextForm _form = form;

    public TextFormBuilder Var(TextUsage usage, TextVar value) => new(_form switch
    {
        { Var1Usage: 0 } => _form with { Var1Usage = usage, Var1Value = value },
        { Var2Usage: 0 } => _form with { Var2Usage = usage, Var2Value = value },
        _ => throw new InvalidOperationException($"The text {_form} has both its variables already."),
    });

    public static implicit operator TextForm(TextFormBuilder builder) => builder._form;
}
