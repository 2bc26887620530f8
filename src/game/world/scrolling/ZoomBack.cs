using Lanternloft.UI;

namespace Lanternloft.World;

/// <summary>The spring that takes a pinched camera to another size and place.</summary>
struct ZoomBack(Vector2 from, float fromOrtho, Vector2 to, float toOrtho, float pixelHeight)
{
    const float LandedPx = 0.5f;

    readonly float _wayPx = pixelHeight / 2
        * MathF.Max(MathF.Abs(MathF.Log(fromOrtho / toOrtho)), Vector2.Distance(from, to) / MathF.Min(fromOrtho, toOrtho));

    float _left = 1, _velocity;

    public readonly bool IsMoving => _velocity != 0;

    public readonly bool HasLanded => _left == 0;

    public readonly float Ortho => toOrtho * MathF.Pow(fromOrtho / toOrtho, Math.Clamp(_left, 0, 1));

    /// <summary>It moves in step with the size, so that the point between the fingers stays where it is.</summary>
    public readonly Vector2 Position
    {
        get
        {
            float ratio = fromOrtho / toOrtho;
            float share = MathF.Abs(1 - ratio) < 1e-4f ? 1 - _left : (MathF.Pow(ratio, _left) - ratio) / (1 - ratio);
            return Vector2.Lerp(from, to, Math.Clamp(share, 0, 1));
        }
    }

    public void Step(float dt)
    {
        (_left, _velocity) = ScrollPhysics.Spring(_left, _velocity, dt);
        if (_wayPx * ScrollPhysics.SpringReach(_left, _velocity) < LandedPx) _left = _velocity = 0;
    }
}
