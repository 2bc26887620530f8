namespace Lanternloft.Foundation;

/// <summary>The size that screens are made for. It always fits, whatever the window's shape.</summary>
public static class RefRes
{
    public static Vector2 SizeF => new(1080, 1920);
}
