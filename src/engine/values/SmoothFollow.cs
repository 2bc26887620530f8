namespace Lanternloft.Engine;

/// <summary>
/// Follows a target like a critically damped spring. The formula is exact, so the frame rate does not change the path.
/// </summary>
public static class SmoothFollow
{
    const float ShortestTime = 0.0001f;

    /// <param name="velocity">Kept by the caller from step to step.</param>
    /// <param name="time">Roughly the seconds it lags behind the target.</param>
    /// <param name="step">The seconds that pass.</param>
    public static float Step(float current, float target, ref float velocity, float time, float step)
    {
        float stiffness = 2 / MathF.Max(time, ShortestTime);
        float decay = MathF.Exp(-stiffness * step);
        float offset = current - target;
        float push = (velocity + stiffness * offset) * step;

        velocity = (velocity - stiffness * push) * decay;
        return target + (offset + push) * decay;
    }
}
