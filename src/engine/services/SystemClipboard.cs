using static SDL.SDL3;

namespace Lanternloft.Engine;

/// <summary>The desktop's clipboard, while a window is open. Without a display it is private to the process.</summary>
public sealed class SystemClipboard : IClipboard
{
    public string Text
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            if (!SDL_SetClipboardText(value)) EngineLog.Warn($"The clipboard did not take the text: {SDL_GetError()}");
        }
    }
}
