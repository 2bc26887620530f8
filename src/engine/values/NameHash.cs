namespace Lanternloft.Engine;

/// <summary>The djb2 hash, which turns the names of assets, sounds and animator states into numbers.</summary>
public static class NameHash
{
    /// <summary>Only the low byte of each character counts; stored addresses depend on that.</summary>
    public static uint Of(ReadOnlySpan<char> name)
    {
        uint hash = 5381;
        foreach (char letter in name)
            hash = hash * 33 + (byte)letter;
        return hash;
    }
}
