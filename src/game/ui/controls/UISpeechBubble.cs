namespace Lanternloft.UI;

/// <summary>A paper bubble. The rectangle is its body; the tail curls down from it towards the speaker.</summary>
public sealed class UISpeechBubble : UIGraphic
{
    const float Radius = 44;
    const float Lip = 9;
    const float ShadowDrop = 8;
    const float TailWidth = 52;

    [TemplateField] Color _shade = Color.Clear;
    [TemplateField] Color _shadow = Color.Clear;

    /// <summary>Where the tail leaves the body, from 0 at the left to 1 at the right.</summary>
    [TemplateField] float _tail = 0.2f;

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        if (Area.Width < 2 * Radius + TailWidth || Area.Height <= Lip) return;

        builder.AddShape(Silhouette(builder, Area with { Y = Area.Y - ShadowDrop }, lip: 0), _shadow);
        builder.AddShape(Silhouette(builder, Area.Inset(new Vector4(0, 0, 0, Lip / 2)), lip: 0), _shade);
        builder.AddShape(Silhouette(builder, Area, Lip), color);
    }

    Outline Silhouette(MeshBuilder builder, RectF body, float lip)
    {
        var root = new Vector2(float.Lerp(body.X + Radius, body.XMax - Radius - TailWidth, _tail), body.Y);
        return Outline.Begin(builder).Around(body.Inset(new Vector4(0, lip, 0, 0)), Radius)
            .LineTo(root + new Vector2(-lip / 2, lip))
            .CurveTo(root + new Vector2(8, -22 + lip), root + new Vector2(-10 + lip * 0.7f, -48 + lip * 1.3f))
            .CurveTo(root + new Vector2(38, -36 + lip), root + new Vector2(TailWidth, lip));
    }
}
