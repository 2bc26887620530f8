namespace Lanternloft.Services;

/// <summary>A stored version of the game: major, minor, revision and store, one byte each from the highest down.</summary>
public readonly record struct FullVersion(uint Value)
{
    public static FullVersion None => default;
}
