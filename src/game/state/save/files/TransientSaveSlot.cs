namespace Lanternloft.State;

/// <summary>A save in memory, for launches that must not touch the disk.</summary>
public sealed class TransientSaveSlot : ISaveSlot
{
    byte[]? _data;
    bool _closed;

    public bool StandIn { get; private set; }

    public SaveFault? Fault { get; set; }

    public bool Write(byte[] data)
    {
        if (!_closed) _data = data;
        return !_closed;
    }

    public UserData? Read() => _data is not null && UserData.TryUnflat(_data, out UserData? data) ? data : null;

    public bool SetAside()
    {
        if (_data is null) return false;

        (_data, StandIn) = (null, true);
        return true;
    }

    public void Settle() => StandIn = false;

    public Task<SaveWrite> WriteAsync(byte[] data) => Task.FromResult(Write(data) ? SaveWrite.Landed : SaveWrite.Failed);

    public void Open() => _closed = false;

    public Task<bool> CloseAsync(float timeoutSec)
    {
        _closed = true;
        return Task.FromResult(true);
    }

    public void Delete() => (_data, StandIn) = (null, false);
}
