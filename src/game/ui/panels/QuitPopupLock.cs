using System.Runtime.CompilerServices;

namespace Lanternloft.UI;

/// <summary>True while the back key must not ask whether to quit, as during a celebration.</summary>
public sealed class QuitPopupLock : IDisposable
{
    readonly HoldCount _holds = new(nameof(QuitPopupLock));

    public static implicit operator bool(QuitPopupLock quitLock) => quitLock._holds.Any;

    public Hold Lock([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _holds.Take(member, file);

    public void Dispose() => _holds.Dispose();

    public override string ToString() => _holds.ToString();
}
