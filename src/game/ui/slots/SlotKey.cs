namespace Lanternloft.UI;

/// <summary>The hash of a slot's name; the names themselves are not stored.</summary>
public readonly record struct SlotKey(uint Value)
{
    public static SlotKey Of(string name) => new(Djb2.HashAscii32(name));

    public override string ToString() => $"#{Value:x8}";
}
