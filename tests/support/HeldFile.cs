using System.Runtime.ExceptionServices;

namespace Lanternloft.Tests;

/// <summary>A file that another program holds until somebody has tried in vain to open it, perhaps several times.</summary>
sealed class HeldFile : IDisposable
{
    readonly FileStream _hold;
    int _refusals;

    public HeldFile(string path, int refusals = 1)
    {
        _refusals = refusals;
        _hold = File.Open(path, FileMode.Open, FileAccess.Read, FileShare.None);
        AppDomain.CurrentDomain.FirstChanceException += LetGo;
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.FirstChanceException -= LetGo;
        _hold.Dispose();
    }

    void LetGo(object? sender, FirstChanceExceptionEventArgs refusal)
    {
        if (refusal.Exception.Message.Contains(_hold.Name) && --_refusals == 0) _hold.Dispose();
    }
}
