namespace Lanternloft.Text;

/// <summary>How far apart the lines of a label stand.</summary>
public enum TextLeading : byte { Auto, Tight, Snug, Normal, Body, Loose, Airy, Custom }

public static class TextLeadings
{
    /// <summary>The step from line to line, in line heights of the font.</summary>
    public static float Of(TextLeading leading, TextRoleType role, float custom) => leading switch
    {
        TextLeading.Auto => Of(role == TextRoleType.MainText ? TextLeading.Body : TextLeading.Tight, role, custom),
        TextLeading.Tight => 1,
        TextLeading.Snug => 1.15f,
        TextLeading.Normal => 1.3f,
        TextLeading.Body => 1.4f,
        TextLeading.Loose => 1.5f,
        TextLeading.Airy => 1.6f,
        TextLeading.Custom => custom,
        _ => throw new ArgumentOutOfRangeException(nameof(leading)),
    };
}
