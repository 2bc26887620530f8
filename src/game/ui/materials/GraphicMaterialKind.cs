namespace Lanternloft.UI;

/// <summary>How a graphic meets what lies below it.</summary>
public enum GraphicMaterialKind : byte
{
    Normal,

    /// <summary>Light, for glows and flashes.</summary>
    Additive,

    /// <summary>The graphic's colour alone, in the shape of its texture.</summary>
    Solid,

    /// <summary>A coloured film.</summary>
    Multiply,

    /// <summary>An old photograph, for what the player does not own.</summary>
    Sepia,

    /// <summary>Whatever the <see cref="ICustomMaterialProvider"/> beside the graphic gives.</summary>
    Custom = 255,
}

public readonly record struct GraphicMaterialKey(GraphicMaterialKind Kind, bool IsPremult)
{
    public override string ToString() => IsPremult ? $"{Kind}+Premult" : $"{Kind}";
}
