using System.Runtime.CompilerServices;

namespace Lanternloft.State;

/// <summary>Held by celebrations and flying rewards, so that the news of an achievement comes after them.</summary>
public sealed class AchievementToastLock : IDisposable
{
    readonly HoldCount _holds = new(nameof(AchievementToastLock));

    public static implicit operator bool(AchievementToastLock toastLock) => toastLock._holds.Any;

    public Hold Lock([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _holds.Take(member, file);

    public async Task WaitAsync(CancellationToken token) => await Wait.Until(() => !_holds.Any, token);

    public void Dispose() => _holds.Dispose();
}
