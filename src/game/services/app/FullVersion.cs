namespace Lanternloft.Services;

/// <summary>A version of the game as it is stored: major, minor, revision and store, one byte each from the highest down.</summary>
public readonly record struct FullVersion(uint Value)
{
    public static FullVersion None => default;
}
