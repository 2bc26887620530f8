namespace Lanternloft.Accounts;

/// <summary>Remembers the connected account, so that the next launch starts connected. Changes go to disk at once.</summary>
public sealed class MidStore(PrefStr cell)
{
    /// <summary>Whether this is one of the two numbers that only damaged records hold.</summary>
    public static bool IsCorrupted(Mid mid) => (ulong)mid is 3409 or 86100;

    /// <summary>A damaged record is deleted.</summary>
    public bool TryGet(out Mid mid)
    {
        if (MidUtils.TryParse(cell.Value, out mid) && mid.IsValid() && !IsCorrupted(mid)) return true;

        mid = Mid.None;
        if (cell.Value == "") return false;

        L.E($"Corrupted mid record: {cell.Value}");
        Delete();
        return false;
    }

    public void Set(Mid mid)
    {
        cell.Value = mid.Str();
        cell.Flush();
    }

    public void Delete()
    {
        cell.Delete();
        cell.Flush();
    }
}
