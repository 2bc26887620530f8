namespace Lanternloft.GameRules;

/// <summary>A gift's number in the gift table.</summary>
public enum GiftKey : byte;

public static class GiftKeyUtils
{
    public static byte Val(this GiftKey key) => (byte)key;
}
