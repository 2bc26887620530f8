using Lanternloft.Content;

namespace Lanternloft.GameRules;

/// <summary>A loop of sound that plays under the music.</summary>
public sealed class AmbientBed(string name, ContentFile file, float volume)
{
    public string Name => name;
    public ContentFile File => file;
    public float Volume => volume;

    public override string ToString() => name;
}
