namespace Lanternloft.Engine;

/// <summary>A borrowed list, for walking over things whose callbacks may change the collection they came from.</summary>
readonly ref struct Snapshot<T>
{
    [ThreadStatic] static Stack<List<T>>? _spare;

    Snapshot(List<T> items) => Items = items;

    public List<T> Items { get; }

    public static Snapshot<T> Take() => new((_spare ??= new()).TryPop(out List<T>? items) ? items : []);

    public void Dispose()
    {
        Items.Clear();
        _spare!.Push(Items);
    }
}
