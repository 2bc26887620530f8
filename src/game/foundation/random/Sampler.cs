namespace Lanternloft.Foundation;

/// <summary>Values drawn from <see cref="Rng.Shared"/>.</summary>
public static class Sampler
{
    /// <summary>Between the range's x and y, both included.</summary>
    public static float MinMax(Vector2 range) => Rng.Shared.Float(range.X, range.Y);

    /// <summary>The numbers below <paramref name="count"/> in random order.</summary>
    public static byte[] ShuffledRange(byte count)
    {
        byte[] numbers = [.. Enumerable.Range(0, count).Select(Numeric.U8)];
        numbers.Shuffle();
        return numbers;
    }

    /// <summary>An index, each as likely as its weight. At least one weight must be above 0.</summary>
    public static byte FromWeights(ReadOnlySpan<byte> weights)
    {
        int total = 0;
        foreach (byte weight in weights) total += weight;
        return (byte)(Prob.Draw(total, weights) ?? throw new InvalidOperationException("Something went wrong."));
    }
}
