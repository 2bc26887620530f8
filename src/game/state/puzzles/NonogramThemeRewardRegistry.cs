using System.Collections;
using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The completed themes whose reward waits to be claimed, oldest first.</summary>
public sealed class NonogramThemeRewardRegistry(IEnumerable<NonogramMainTrackTheme> marks) : IEnumerable<NonogramMainTrackTheme>
{
    readonly List<NonogramMainTrackTheme> _marks = [.. marks.Distinct()];

    public NonogramThemeRewardRegistry() : this([]) { }

    public int Count => _marks.Count;

    public static NonogramThemeRewardRegistry Unflat(ReadOnlySpan<ushort> values)
    {
        List<NonogramMainTrackTheme> marks = [];
        foreach (ushort value in values)
            if (NonogramMainTrackTheme.TryUnflat(value, out NonogramMainTrackTheme theme)) marks.Add(theme);
        return new(marks);
    }

    public int Flat(FlatBufferBuilder b)
    {
        b.StartVector(sizeof(ushort), Count, alignment: sizeof(ushort));
        for (int i = Count - 1; i >= 0; i--) b.PutUshort(_marks[i].Flat());
        return b.EndVector().Value;
    }

    public bool Any() => Count > 0;
    public int IndexOf(NonogramMainTrackTheme theme) => _marks.IndexOf(theme);
    public bool Contains(NonogramMainTrackTheme theme) => _marks.Contains(theme);

    public bool TrySet(NonogramMainTrackTheme theme)
    {
        if (Contains(theme)) return false;

        _marks.Add(theme);
        return true;
    }

    public bool TryUnset(NonogramMainTrackTheme theme) => _marks.Remove(theme);

    public void Set(NonogramMainTrackTheme theme) => TrySet(theme);
    public void Unset(NonogramMainTrackTheme theme) => TryUnset(theme);
    public void Clear() => _marks.Clear();

    public IEnumerator<NonogramMainTrackTheme> GetEnumerator() => _marks.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
