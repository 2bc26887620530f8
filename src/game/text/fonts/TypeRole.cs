namespace Lanternloft.Text;

/// <summary>What a text is for, which decides its font and its size.</summary>
public enum TypeRole : byte { Label, Title, BigButton, Button, Body, Number, Caption }

public static class TypeRoles
{
    /// <summary>A label that chooses a smaller size to fit its rectangle goes no lower.</summary>
    public const int SmallestSize = 24;

    extension(TypeRole role)
    {
        public TextRoleType RoleType => role == TypeRole.Body ? TextRoleType.MainText : TextRoleType.Header;

        public int Size => role switch
        {
            TypeRole.BigButton => 66,
            TypeRole.Title => 60,
            TypeRole.Button => 48,
            TypeRole.Body or TypeRole.Number => 42,
            TypeRole.Label => 36,
            _ => 30,
        };
    }
}
