using SDL;
using static SDL.SDL3;

namespace Lanternloft.Engine;

/// <summary>What is printed on the keys of the player's keyboard.</summary>
public static class KeyCaps
{
    /// <summary>The letter or sign in that place. For keys without one, and in other scripts than Latin, the key's name.</summary>
    public static string Of(Key key) =>
        (uint)SDL_GetKeyFromScancode((SDL_Scancode)key, SDL_Keymod.SDL_KMOD_NONE, key_event: false) is > ' ' and <= '~' and var sign
            ? char.ToUpperInvariant((char)sign).ToString()
            : key.ToString();
}
