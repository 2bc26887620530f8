namespace Lanternloft.UI;

/// <summary>Things that wait for their turn: each once, in the order in which they came.</summary>
sealed class WorkList<T> where T : class
{
    readonly HashSet<T> _known = [];
    List<T> _waiting = [], _taken = [];

    public bool IsEmpty => _waiting.Count == 0;

    public void Add(T item)
    {
        if (_known.Add(item)) _waiting.Add(item);
    }

    /// <summary>All that wait, valid until the next call. What is added meanwhile waits for that call.</summary>
    public List<T> Take()
    {
        _known.Clear();
        _taken.Clear();
        (_waiting, _taken) = (_taken, _waiting);
        return _taken;
    }
}
