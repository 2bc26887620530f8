namespace Lanternloft.UI;

/// <summary>
/// The tweens that the manager steps, oldest first. Anything may happen during a walk: what is added waits for the next one, and
/// what is removed leaves a gap until the outermost walk has ended.
/// </summary>
sealed class TweenUpdateList
{
    readonly List<Tween?> _list = [];
    int _gaps;
    int _walks;

    public int Count => _list.Count - _gaps;

    public void Add(Tween tween)
    {
        tween.updateId = _list.Count;
        _list.Add(tween);
    }

    public void Remove(Tween tween)
    {
        if (tween.updateId == Tween.NotListed) return;

        _list[tween.updateId] = null;
        tween.updateId = Tween.NotListed;
        _gaps++;
    }

    public Walk GetEnumerator()
    {
        _walks++;
        return new(this, _list.Count);
    }

    void Prune()
    {
        int kept = 0;
        for (int i = 0; i < _list.Count; i++)
        {
            if (_list[i] is not { } tween) continue;

            tween.updateId = kept;
            _list[kept++] = tween;
        }
        _list.RemoveRange(kept, _gaps);
        _gaps = 0;
    }

    public ref struct Walk(TweenUpdateList owner, int count)
    {
        int _index = -1;

        public readonly Tween Current => owner._list[_index]!;

        public bool MoveNext()
        {
            while (++_index < count)
                if (owner._list[_index] is not null) return true;
            return false;
        }

        public readonly void Dispose()
        {
            if (--owner._walks == 0 && owner._gaps > 0) owner.Prune();
        }
    }
}
