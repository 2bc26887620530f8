namespace Lanternloft.UI;

/// <summary>Notices a gesture on the stylus itself, such as a double tap on its side. A desktop reports none.</summary>
public struct ApplePencilActions
{
    static int _faked;

    int _seen;

    /// <summary>Begins to watch now.</summary>
    public static ApplePencilActions Since() => new() { _seen = _faked };

    /// <summary>Makes one up, for tests and tools.</summary>
    public static void Fake() => _faked++;

    /// <summary>Whether there was one since the last time.</summary>
    public bool Take()
    {
        bool isNew = _seen != _faked;
        _seen = _faked;
        return isNew;
    }
}
