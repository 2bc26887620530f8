using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>The art of one music box.</summary>
public struct OrgelNeeds(OrgelKey key) : INeeds
{
    public readonly OrgelKey Key = key;

    /// <summary>Its ornaments, scenery and decorations.</summary>
    public Template? Content;

    /// <summary>The glow of the first ornament.</summary>
    public Sprite? Glow;

    public static Task<OrgelNeeds> LoadAsync(OrgelKey key) => Needs.LoadAsync(new OrgelNeeds(key));

    public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor
    {
        AssetRef<Template> content = OrgelContentLoader.Content(Key);
        AssetRef<Sprite> glow = OrgelContentLoader.Outline(Key, OrgelLevel.First);
        if (OrgelContentFiles.Of(Key) is { } sharper)
            (content, glow) = (content.FilledFrom(sharper.Content), glow.FilledFrom(sharper.Outline));

        visitor.Need(ref Content, content);
        visitor.Need(ref Glow, glow);
    }
}
