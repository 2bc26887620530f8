using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class EaseTests
{
    public static TheoryData<Ease> Equations => [.. Enum.GetValues<Ease>().Where(ease => ease != Ease.Curve)];

    [Theory]
    [MemberData(nameof(Equations))]
    public void An_ease_leads_from_0_to_1_without_a_jump(Ease ease)
    {
        float[] way = [.. Enumerable.Range(-1, 1003).Select(i => EaseManager.EvaluateEquation(ease, i / 1000f))];

        Assert.Equal([0, 0, 1, 1], [.. way[..2], .. way[^2..]]);
        Assert.All(way.Zip(way[1..]), pair => Assert.Equal(pair.First, pair.Second, 0.05));
    }

    [Theory]
    [InlineData(Ease.InSine, 0.5f, 0.29289)]
    [InlineData(Ease.InOutCubic, 0.25f, 0.0625)]
    [InlineData(Ease.InOutQuint, 0.75f, 0.98438)]
    [InlineData(Ease.OutExpo, 0.3f, 0.875)]
    [InlineData(Ease.OutBack, 0.58f, 1.1)]
    [InlineData(Ease.InOutBack, 0.25f, -0.09968)]
    [InlineData(Ease.OutBounce, 0.5f, 0.76563)]
    [InlineData(Ease.OutElastic, 0.15f, 1.35355)]
    [InlineData(Ease.CssEase, 0.5f, 0.8024)]
    [InlineData(Ease.CssEaseInOut, 0.5f, 0.5)]
    public void Eases_have_their_known_values(Ease ease, float t, double expected) =>
        Assert.Equal(expected, EaseManager.EvaluateEquation(ease, t), 0.0001);

    [Fact]
    public void An_elastic_amplitude_below_1_acts_as_1() => Assert.Equal(
        EaseManager.EvaluateEquation(Ease.OutElastic, 0.2f, 1), EaseManager.EvaluateEquation(Ease.OutElastic, 0.2f, 0.5f));

    [Fact]
    public void A_curve_is_stretched_to_its_last_key() =>
        Assert.Equal(2, EaseManager.Evaluate(Ease.Curve, KeyedCurve.Linear(0, 0, 2, 8), 0.25f), 4);
}
