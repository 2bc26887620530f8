using System.Globalization;
using SDL;
using static SDL.SDL3;

namespace Lanternloft.Engine;

/// <summary>What is printed on the keys of the player's keyboard.</summary>
public static class KeyCaps
{
    /// <summary>The letter or sign that is printed on the key, or the key's name if there is none or it is not ASCII.</summary>
    public static string Of(Key key)
    {
        // Every keyboard has the digits there, a French one with Shift.
        if (key is >= Key.Digit1 and <= Key.Digit0) return ((key - Key.Digit1 + 1) % 10).ToString(CultureInfo.InvariantCulture);

        uint sign = (uint)SDL_GetKeyFromScancode((SDL_Scancode)key, SDL_Keymod.SDL_KMOD_NONE, key_event: false);
        return sign is > ' ' and <= '~' ? char.ToUpperInvariant((char)sign).ToString() : key.ToString();
    }
}
