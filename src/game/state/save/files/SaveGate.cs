namespace Lanternloft.State;

/// <summary>Lets one write at a time through a slot. Main thread only.</summary>
public sealed class SaveGate
{
    public bool Ready { get; private set; } = true;

    public bool TrySet()
    {
        if (!Ready) return false;

        Ready = false;
        return true;
    }

    public void Unset() => Ready = true;

    /// <returns>Whether the gate became free within so many real seconds.</returns>
    public Task<bool> WaitOutAsync(float timeoutSec) => TaskUtils.PollUntil(() => Ready, timeoutSec);
}
