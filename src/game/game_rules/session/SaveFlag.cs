namespace Lanternloft.GameRules;

/// <summary>What the game has to tell those who save it.</summary>
public sealed class SaveFlag
{
    public event Action? Conflicted;

    /// <summary>Whoever saves must have written the player when this returns.</summary>
    public event Action? Urged;

    /// <summary>The number of the latest request to save.</summary>
    public int Token { get; set; }

    public bool IsDirty { get; private set; }

    /// <summary>Whether the local and the cloud copy were found to disagree.</summary>
    public bool IsConflicted { get; private set; }

    public bool IsDiskFullTold { get; private set; }

    public int IssueNewToken() => ++Token;

    public void SetDirty() => IsDirty = true;
    /// <summary>For a change that must be on disk before another file is touched.</summary>
    public void Urge()
    {
        SetDirty();
        Urged?.Invoke();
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
