namespace Lanternloft.UI;

/// <summary>Puts one of the <see cref="Icons"/> into the image beside it.</summary>
public sealed class IconView : Component
{
    [TemplateField] IconId _icon;

    protected override void OnEnable()
    {
        IUIImage image = SceneObject.Get<IUIImage>()
            ?? throw new InvalidOperationException($"'{Name}' has an IconView, but no image for it to fill.");
        image.Sprite = Icons.Get(_icon);
    }
}
