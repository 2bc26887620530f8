namespace Lanternloft.State;

/// <summary>When this device last agreed with the cloud.</summary>
public sealed class LastSyncTime(IPref pref)
{
    readonly PrefTime _cell = pref.Time("zOPxKX");

    /// <returns>False when it never has.</returns>
    public bool TryGet(out StandardTime time) => !(time = _cell.Value).IsDefault;

    public void Set(StandardTime time) => _cell.Value = time;
    public void Record() => Set(Chrono.Now());
}
