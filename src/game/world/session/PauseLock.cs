using System.Runtime.CompilerServices;

namespace Lanternloft.World;

/// <summary>Keeps a puzzle from being paused while anybody holds it.</summary>
public sealed class PauseLock : IDisposable
{
    readonly HoldCount _holds = new(nameof(PauseLock));

    public event Action Changed
    {
        add => _holds.Changed += value;
        remove => _holds.Changed -= value;
    }

    public bool IsLocked => _holds.Any;

    public Hold Lock([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _holds.Take(member, file);

    public void Dispose() => _holds.Dispose();

    public override string ToString() => _holds.ToString();
}
