using Lanternloft.UI;

namespace Lanternloft.Devtools;

public sealed class NoticeShelf : ISandboxShelf
{
    public IEnumerable<SandboxFlow> Flows =>
    [
        Notice("Toast", "Saved to your album", offsetY: 0),
        Notice("Long toast", "A new cat would like to move in. Build another floor to make room for it!", Noticer.OverTheRoomY),
    ];

    static SandboxFlow Notice(string name, string message, float offsetY) => new(name, di =>
    {
        di.Resolve<Noticer>().Show(message, offsetY);
        return Task.CompletedTask;
    });
}
