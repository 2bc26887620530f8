namespace Lanternloft.UI;

/// <summary>The colours of one style of button.</summary>
public sealed class ButtonColorSet : DataAsset
{
    [TemplateField] public Color Center = Color.White;
    [TemplateField] public Color Specular = Color.White;

    /// <summary>The band below the face, and the face while it is pressed.</summary>
    [TemplateField] public Color Shade = Color.White;

    /// <summary>The band above the face while it is pressed.</summary>
    [TemplateField] public Color PressedShade = Color.White;

    [TemplateField] public Color Text = Color.White;
}
