namespace Lanternloft.UI;

/// <summary>What a text is for, which decides its font and its size.</summary>
public enum TypeRole : byte { Label, Title, BigButton, Button, Body, Number, Caption }

public static class TypeRoles
{
    /// <summary>No text of the game is smaller.</summary>
    public const int SmallestSize = 24;

    const int EnglishTextFont = 2;

    extension(TypeRole role)
    {
        /// <summary>None when it cannot be loaded, which is logged once.</summary>
        public Font? Font => role switch
        {
            TypeRole.Body => B.LoadSync<Font>(AssetIndexUtils.Locate(AssetBundleMajor.ThemeFont, EnglishTextFont, 0)),
            TypeRole.Caption => B.LoadSync<Font>(Address.CaptionFont),
            _ => B.LoadSync<Font>(Address.UniversalFont),
        };

        /// <summary>The step from line to line, in line heights of the role's font.</summary>
        public float LineSpacing => role == TypeRole.Body ? 56 / 42f : 1;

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
