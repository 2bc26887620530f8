namespace Lanternloft.Ads;

/// <summary>The last few banners, for a support request about one of them.</summary>
public sealed class BannerFillLog
{
    const int Capacity = 8;

    readonly List<Fill> _fills = new(Capacity);

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<Fill> Fills => _fills;

    public void Loaded(string source, string responseId, double nowSec)
    {
        if (_fills.Count == Capacity) _fills.RemoveAt(0);
        _fills.Add(new(source, responseId, nowSec, ShownSec: null));
    }

    public void Shown(string responseId, double nowSec)
    {
        int index = _fills.FindLastIndex(fill => fill.ResponseId == responseId);
        if (index >= 0) _fills[index] = _fills[index] with { ShownSec = _fills[index].ShownSec ?? nowSec };
    }

    public readonly record struct Fill(string Source, string ResponseId, double LoadedSec, double? ShownSec);
}
