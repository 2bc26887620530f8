namespace Lanternloft.UI;

/// <summary>
/// A sprite stretched over the rectangle or as large as fits into it; whole, or as much as a clock hand has swept.
/// </summary>
public sealed class UISpriteImage : UIImageBase
{
    const float LeastFill = 0.001f;

    [TemplateField] Type _type;
    [TemplateField] bool _preserveAspect;
    [TemplateField] float _fillAmount = 1;
    [TemplateField] Origin _fillOrigin;

    public enum Type { Simple = 0, Filled = 3 }

    /// <summary>The side at which the clockwise sweep begins.</summary>
    public enum Origin { Bottom, Right, Top, Left }

    /// <summary>From 0 to 1; only an image of the type <see cref="Type.Filled"/> follows it.</summary>
    public float fillAmount
    {
        get => _fillAmount;
        set => SetShape(ref _fillAmount, Math.Clamp(value, 0, 1));
    }

    protected override void OnPopulateMesh(Sprite sprite, Color color, MeshBuilder builder)
    {
        Vector2 pixels = sprite.PixelRect.Size;
        RectF area = _preserveAspect ? Fit(pixels) : Area;
        Vector2 pivot = area.Min + sprite.CalcNormPivot() * area.Size;
        if (_type == Type.Simple)
            builder.AddSpriteMesh(sprite, area.Size / sprite.Bounds.Front.Size, pivot, color);
        else if (_fillAmount >= 1)
            builder.AddSprite(sprite, area, color);
        else if (_fillAmount >= LeastFill)
            AddSweep(builder, area.Inset(sprite.Padding * (area.Size / pixels).XYXY()), sprite.OuterUv, color);
    }

    RectF Fit(Vector2 picture)
    {
        Vector2 size = picture * MathF.Min(Area.Width / picture.X, Area.Height / picture.Y);
        return new RectF(-Rect!.Pivot * size, size);
    }

    // A fan over the corners and the middles of the sides, which lie an eighth of a turn apart.
    void AddSweep(MeshBuilder builder, RectF area, RectF uv, Color32 color)
    {
        if (area.Width <= 0 || area.Height <= 0) return;

        int center = Add(area.Center, color), last = Add(RimAt(0), color);
        for (int eighth = 1; eighth - 1 < _fillAmount * 8; eighth++)
        {
            int next = Add(RimAt(MathF.Min(eighth / 8f, _fillAmount)), color);
            builder.AddTriangle(center, last, next);
            last = next;
        }

        // The hand is slanted, and would crawl in steps without a soft edge.
        Vector2 tip = RimAt(_fillAmount), hand = Vector2.Normalize(tip - area.Center);
        Vector2 ahead = new Vector2(hand.Y, -hand.X) * builder.Feather;
        builder.JoinQuad(center, last, Add(area.Center + ahead, color with { A = 0 }), Add(tip + ahead, color with { A = 0 }));

        Vector2 RimAt(float turns)
        {
            (float sin, float cos) = float.SinCosPi((int)_fillOrigin / 2f - 0.5f - 2 * turns);
            return area.Center + new Vector2(cos, sin) / MathF.Max(MathF.Abs(cos), MathF.Abs(sin)) * area.Size / 2;
        }

        int Add(Vector2 point, Color32 tint)
        {
            Vector2 share = Vector2.Clamp((point - area.Min) / area.Size, Vector2.Zero, Vector2.One);
            return builder.AddVertex(point, tint, uv.Point01(share.X, share.Y));
        }
    }
}
