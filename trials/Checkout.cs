namespace Lanternloft.Trials;

/// <summary>The working copy from which the trials were built.</summary>
static class Checkout
{
    public static string Root { get; } = Path.GetFullPath("../../../..", AppContext.BaseDirectory);
}
