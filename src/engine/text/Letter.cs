using SkiaSharp;

namespace Lanternloft.Engine;

/// <summary>The shape and width of one character, whatever size it is drawn at.</summary>
/// <param name="advance">In ems.</param>
/// <param name="outline">At the size <see cref="FontFace.Em"/>, y down, from the pen's place on the baseline.</param>
sealed class Letter(float advance, SKPath? outline = null, float rounding = 0)
{
    const float BoldPen = 0.035f;
    const float ItalicSlant = 0.2f;

    public static readonly Letter Nothing = new(0);

    public bool HasInk { get; } = outline is { IsEmpty: false };

    public float Advance(TextEmphasis emphasis) => HasInk && IsBold(emphasis) ? advance + BoldPen : advance;

    /// <summary>The box around the ink in ems, y up.</summary>
    public RectF Ink(TextEmphasis emphasis)
    {
        SKRect box = ToEms(emphasis).MapRect(outline!.TightBounds);
        return new RectF(box.Left, box.Top, box.Width, box.Height).Inset(-Pen(emphasis) / 2);
    }

    /// <summary>Draws on a canvas whose unit is one em and whose y points up.</summary>
    public void Draw(SKCanvas canvas, TextEmphasis emphasis)
    {
        canvas.Concat(ToEms(emphasis));
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        canvas.DrawPath(outline, paint);

        if (Pen(emphasis) == 0) return;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = Pen(emphasis) * FontFace.Em;
        canvas.DrawPath(outline, paint);
    }

    float Pen(TextEmphasis emphasis) => IsBold(emphasis) ? rounding + BoldPen : rounding;

    static bool IsBold(TextEmphasis emphasis) => (emphasis & TextEmphasis.Bold) != 0;

    static SKMatrix ToEms(TextEmphasis emphasis) => SKMatrix.CreateScale(1 / FontFace.Em, -1 / FontFace.Em) with
    {
        SkewX = (emphasis & TextEmphasis.Italic) != 0 ? -ItalicSlant / FontFace.Em : 0,
    };
}
