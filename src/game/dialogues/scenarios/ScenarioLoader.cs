using Lanternloft.Text;

namespace Lanternloft.Dialogues;

/// <summary>Reads the lines and questions of a scene from the byte script in the language pack.</summary>
public static class ScenarioLoader
{
    const byte LineKind = 0;

    public static Scenario Load(TextsetId textset) => Read(textset, LangPack.ReadScenario(textset).Span);

    /// <exception cref="InvalidDataException">The script ends within a record.</exception>
    public static Scenario Read(TextsetId textset, ReadOnlySpan<byte> script)
    {
        var commands = new List<ScenarioCommand>(script.Length / 2);
        var cursor = new Cursor(textset, script);
        while (!cursor.IsAtEnd) commands.Add(cursor.Next() == LineKind ? ReadLine(ref cursor) : ReadBranch(ref cursor));
        return new(textset, commands);
    }

    static Cmd.Text ReadLine(ref Cursor cursor) => new(cursor.Next(), (ScenarioChannel)cursor.Next());

    static Cmd.Branch ReadBranch(ref Cursor cursor)
    {
        byte question = cursor.Next();
        var choices = new ushort[cursor.Next()];
        var responses = new ScenarioCommand[choices.Length][];
        for (int i = 0; i < choices.Length; i++) (choices[i], responses[i]) = (cursor.Next(), new ScenarioCommand[cursor.Next()]);

        foreach (ScenarioCommand[] response in responses)
            for (int i = 0; i < response.Length; i++) response[i] = ReadLine(ref cursor);
        return new(question, choices, responses);
    }

    ref struct Cursor(TextsetId textset, ReadOnlySpan<byte> script)
    {
        readonly ReadOnlySpan<byte> _script = script;
        int _at;

        public readonly bool IsAtEnd => _at == _script.Length;

        public byte Next() => IsAtEnd
            ? throw new InvalidDataException($"The script of the scene {textset.DebugId()} is cut short.")
            : _script[_at++];
    }
}
