namespace Lanternloft.Trials;

/// <summary>Something that <c>./check bench</c> measures. Every class that implements this is found and run.</summary>
public interface IBenchmark
{
    IEnumerable<Figure> Measure();
}
