namespace Lanternloft.UI;

/// <summary>Frees the large pictures of a seldom opened screen when it goes. They are read again when next drawn.</summary>
public sealed class OwnArtBhv : Component
{
    /// <summary>How the names of the sprites begin that only this screen draws.</summary>
    [TemplateField] string _prefix = "";

    Texture[] _textures = [];

    protected override void OnAwake()
    {
        List<UIImageBase> images = [];
        SceneObject.GetAllDown(images);
        IEnumerable<Sprite> own = images.Select(image => image.Sprite).OfType<Sprite>()
            .Where(sprite => sprite.Name.StartsWith(_prefix, StringComparison.Ordinal));
        _textures = [.. own.Select(sprite => sprite.Texture).Distinct()];
    }

    protected override void OnDestroy()
    {
        foreach (Texture texture in _textures) texture.GiveBack();
    }
}
