namespace Lanternloft.UI;

/// <summary>Pictures for trees that are built by code. Without a name, a new child takes its picture's.</summary>
public static class UIObjectBuilderExtensions
{
    extension(SceneObjectBuilder builder)
    {
        public SceneObjectBuilder NewUIIcon(Sprite sprite, string? name = null)
        {
            var child = new SceneObjectBuilder(new SceneObject(name ?? sprite.Name, builder.Node, rect: true));
            child.Component_UIIcon(sprite, UIMeshMode.ID);
            return child;
        }

        public UIIcon Component_UIIcon(Sprite sprite, UIMeshMode mode)
        {
            UIIcon icon = builder.Component<UIIcon>();
            (icon.Method, icon.Sprite) = (mode, sprite);
            return icon;
        }

        public SceneObjectBuilder NewUITextureImage(Texture texture, string? name = null)
        {
            var image = builder.Node.NewGraphicChild<UITextureImage>(name ?? texture.Name);
            (image.Rect!.SizeDelta, image.Texture) = (texture.Size, texture);
            return new(image.SceneObject);
        }
    }
}
