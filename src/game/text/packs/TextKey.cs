namespace Lanternloft.Text;

/// <summary>The address of one text, the same in every language: which sheet, and which line of it.</summary>
public readonly record struct TextKey(TextsetId Textset, uint Lid)
{
    public bool IsInvalid => Textset == 0;

    public override string ToString() => IsInvalid ? "null" : $"{(uint)Textset:x8}:{Lid}";
}
