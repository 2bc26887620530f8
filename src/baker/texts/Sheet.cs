using Lanternloft.Text;

namespace Lanternloft.Baker;

/// <summary>The English texts that one file of a translation covers, each with its address in the packs.</summary>
/// <param name="name">That file's path in a language's folder, without the ending: "Common", "cats/Rock".</param>
sealed class Sheet(string name)
{
    public string Name => name;

    public List<(TextKey Key, SourceLine English)> Lines { get; } = [];

    public List<(TextsetId Id, Dialogue Scene)> Scenes { get; } = [];

    public void Add(TextKey key, SourceLine english) => Lines.Add((key, english));

    public void AddScene(TextsetId id, Dialogue scene)
    {
        Scenes.Add((id, scene));
        foreach (var (number, line) in scene.Lines.Index()) Add(TextKey.Line(id, number), line);
    }
}
