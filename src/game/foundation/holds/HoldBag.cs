namespace Lanternloft.Foundation;

/// <summary>Holds that are released together, the newest first. The bag can be filled again afterwards.</summary>
public sealed class HoldBag : IDisposable
{
    List<IDisposable> _holds = [];

    public T Add<T>(T hold) where T : IDisposable
    {
        _holds.Add(hold);
        return hold;
    }

    /// <summary>Moves all holds into a new bag, for an owner that lives longer than this one.</summary>
    public HoldBag Keep()
    {
        var kept = new HoldBag();
        (kept._holds, _holds) = (_holds, kept._holds);
        return kept;
    }

    /// <summary>One that throws is logged, and the others are still released.</summary>
    public void Dispose()
    {
        while (_holds is [.., var hold])
        {
            _holds.RemoveAt(_holds.Count - 1);
            try
            {
                hold.Dispose();
            }
            catch (Exception error)
            {
                L.E(error);
            }
        }
    }
}
