using System.Collections;
using System.Globalization;

namespace Lanternloft.Foundation;

/// <summary>A setting that is a list of numbers, stored as "5;7;11". Every change through this cell reaches the store.</summary>
public sealed class PrefListU32(IPref store, string key) : IEnumerable<uint>
{
    const char Separator = ';';

    List<uint>? _list;

    /// <summary>The cell's own list. After changing it directly, hand it to <see cref="Assign"/>.</summary>
    public List<uint> Value => _list ??= Read();

    /// <inheritdoc cref="Value"/>
    public List<uint> GetList() => Value;

    public bool Contains(uint number) => Value.Contains(number);

    public void Add(uint number)
    {
        Value.Add(number);
        Write();
    }

    public bool Remove(uint number)
    {
        bool wasListed = Value.Remove(number);
        if (wasListed) Write();
        return wasListed;
    }

    public void RemoveAt(int index)
    {
        Value.RemoveAt(index);
        Write();
    }

    /// <summary>The list is kept, not copied.</summary>
    public void Assign(List<uint> list)
    {
        _list = list;
        Write();
    }

    /// <summary>Writes the whole store to disk.</summary>
    public void Flush() => store.Save();

    public List<uint>.Enumerator GetEnumerator() => Value.GetEnumerator();

    IEnumerator<uint> IEnumerable<uint>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>The text as it is stored.</summary>
    public override string ToString() => store.Get(key, "");

    List<uint> Read()
    {
        List<uint> numbers = [];
        string text = ToString();
        if (text == "") return numbers;

        foreach (ReadOnlySpan<char> token in text.SplitAsSpans(Separator))
        {
            if (uint.TryParse(token, CultureInfo.InvariantCulture, out uint number)) numbers.Add(number);
            else L.E($"Failed to parse uint from token: key={key}, token={token}");
        }
        return numbers;
    }

    void Write()
    {
        if (Value.IsEmpty()) store.Delete(key);
        else store.Set(key, string.Join(Separator, Value));
    }
}
