using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Shows a picture of other graphics in the image beside it, at their size.</summary>
public sealed class FrozenSpecimen : Component
{
    const int Padding = 4;

    [TemplateField] Node _original = null!;
    [TemplateField] int _downscale = 1;

    protected override void OnStart()
    {
        if (UIRenderTextureDrawer.CreateRenderTexture(_original, out Vector2 pivot, Padding, _downscale) is not { } picture)
            return;

        TextureUtils.BuryTogether(this, picture);
        SceneObject.Get<UISpriteImage>()!.Sprite = new Sprite(picture);
        (Rect!.Pivot, Rect.SizeDelta) = (pivot, picture.Size * _downscale);
    }
}
