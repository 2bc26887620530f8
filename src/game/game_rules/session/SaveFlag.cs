namespace Lanternloft.GameRules;

/// <summary>What the game has to tell those who save it.</summary>
public sealed class SaveFlag
{
    Action? _afterSave;

    public event Action? Conflicted;

    /// <summary>Whoever saves writes within this call, and then calls <see cref="ReportSaved"/>.</summary>
    public event Action? Urged;

    /// <summary>The number of the latest request to save.</summary>
    public int Token { get; set; }

    public bool IsDirty { get; private set; }

    /// <summary>Whether something waits for the changes so far to be on disk, also while they are being written.</summary>
    public bool IsAwaited => _afterSave is not null;

    /// <summary>Whether the local and the cloud copy were found to disagree.</summary>
    public bool IsConflicted { get; private set; }

    public bool IsDiskFullTold { get; private set; }

    /// <summary>Until then, in real time, the player need not hear again that saving fails.</summary>
    public double TellAgainAt { get; set; }

    public int IssueNewToken() => ++Token;

    public void SetDirty() => IsDirty = true;

    /// <summary>For a file that must not get ahead of the save: does that once all changes so far are on disk.</summary>
    public void AfterSave(Action then)
    {
        SetDirty();
        _afterSave += then;
    }

    /// <summary>Saves within this call, if the disk allows. Where nobody saves, nothing needs to wait.</summary>
    public void Urge()
    {
        SetDirty();
        if (Urged is null) ReportSaved();
        else Urged();
    }

    /// <summary>Every change so far is on disk.</summary>
    public void ReportSaved()
    {
        (Action? waiting, _afterSave) = (_afterSave, null);
        waiting.InvokeEach();
    }

    public void ClearDirty() => IsDirty = false;
    public void SetDiskFullTold() => IsDiskFullTold = true;
    public void ClearConflict() => IsConflicted = false;

    public void SetConflict()
    {
        IsConflicted = true;
        Conflicted?.Invoke();
    }
}
