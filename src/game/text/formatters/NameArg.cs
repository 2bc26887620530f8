namespace Lanternloft.Text;

/// <summary>A name with what grammar asks about it. A form that is not given is the name itself.</summary>
public sealed class NameArg(
    string text, string reading = "", bool female = false,
    string genitive = "", string dative = "", string accusative = "", string instrumental = "", string prepositional = "")
{
    public string Text => text;

    /// <summary>The name spelt as it sounds, by which Turkish chooses its suffixes.</summary>
    public string Reading => OrName(reading);

    public bool Female => female;

    /// <returns>None where there is no such case.</returns>
    public string? InCase(ReadOnlySpan<char> name) => name switch
    {
        "gen" => OrName(genitive),
        "dat" => OrName(dative),
        "acc" => OrName(accusative),
        "ins" => OrName(instrumental),
        "prep" => OrName(prepositional),
        _ => null,
    };

    public override string ToString() => text;

    string OrName(string form) => form == "" ? text : form;
}
