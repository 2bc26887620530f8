using SkiaSharp;

namespace Lanternloft.Desktop;

/// <summary>A paper lantern on ivory. It is drawn from shapes, since it is shown before any asset is loaded.</summary>
sealed class LaunchPicture : IHostLayer
{
    const float UnitsAcross = 540;

    static readonly SKColor _ivory = new(0xFFFFF8E9);
    static readonly SKColor _toffee = new(0xFF6B432C);
    static readonly SKColor _honey = new(0xFFF6B93B);
    static readonly SKColor _honeyShade = new(0xFFDB9127);
    static readonly SKColor _honeyLight = new(0xFFFFE6A3);
    static readonly SKColor _berry = new(0xFFE0637C);

    public bool HoldsGame => false;

    public bool Update(double realStep) => false;

    public void Press(Vector2 at) { }

    public void Draw(SKCanvas canvas, Vector2 size)
    {
        canvas.Clear(_ivory);
        canvas.Translate(size.X / 2, size.Y / 2);
        canvas.Scale(MathF.Min(size.X, size.Y) / UnitsAcross);

        using var paint = new SKPaint { IsAntialias = true };
        Pill(_toffee, top: -100, width: 6, height: 40, radius: 3);
        Pill(_berry, top: 60, width: 14, height: 42, radius: 7);
        Pill(_toffee, top: -66, width: 52, height: 132, radius: 8);
        Pill(_honeyShade, top: -54, width: 128, height: 108, radius: 50);
        Pill(_honey, top: -54, width: 92, height: 108, radius: 46);
        Pill(_honeyLight, top: -42, width: 36, height: 84, radius: 18);

        void Pill(SKColor color, float top, float width, float height, float radius)
        {
            paint.Color = color;
            canvas.DrawRoundRect(-width / 2, top, width, height, radius, radius, paint);
        }
    }
}
