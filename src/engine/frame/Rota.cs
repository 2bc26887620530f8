namespace Lanternloft.Engine;

/// <summary>Those who get a turn each frame, in the order they joined. Anybody may join or leave during a pass.</summary>
sealed class Rota<T> where T : class
{
    readonly List<T?> _members = [];
    readonly Dictionary<T, int> _places = new(ReferenceEqualityComparer.Instance);

    public void Add(T member)
    {
        if (_places.TryAdd(member, _members.Count)) _members.Add(member);
    }

    public void Remove(T member)
    {
        if (_places.Remove(member, out int place)) _members[place] = null;
    }

    /// <summary>Who joins during the pass has its first turn in the next one.</summary>
    public void Pass(Action<T> turn)
    {
        if (_places.Count < _members.Count) CloseGaps();

        for (int i = 0, count = _members.Count; i < count; i++)
            if (_members[i] is { } member) turn(member);
    }

    void CloseGaps()
    {
        _members.RemoveAll(static member => member is null);
        for (int i = 0; i < _members.Count; i++) _places[_members[i]!] = i;
    }
}
