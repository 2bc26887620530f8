using System.Runtime.InteropServices;
using SDL;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class HeldWindowTests : IDisposable
{
    readonly Stage _stage = new(8, 8);

    [Fact]
    public void Frames_run_while_the_player_holds_the_window()
    {
        int frames = 0;
        using (new HeldWindow(() => frames++))
        {
            Expose(isHeld: 0);
            Expose(isHeld: 1);
            Expose(isHeld: 1);
        }
        Expose(isHeld: 1);

        Assert.Equal(2, frames);
    }

    public void Dispose() => _stage.Dispose();

    static void Expose(int isHeld)
    {
        var e = new SDL_Event { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_EXPOSED, data1 = isHeld } };
        SDL_PushEvent(ref e);
    }

    [DllImport("SDL3")]
    static extern byte SDL_PushEvent(ref SDL_Event e);
}
