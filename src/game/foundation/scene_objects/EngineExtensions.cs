namespace Lanternloft.Foundation;

public static class EngineExtensions
{
    public static void CopyTo(this ColorGradient gradient, ColorGradient destination) => destination.CopyFrom(gradient);
}
