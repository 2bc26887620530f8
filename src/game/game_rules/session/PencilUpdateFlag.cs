namespace Lanternloft.GameRules;

/// <summary>Pauses the refill of pencils, so that the counter does not jump while a reward flies to it.</summary>
public sealed class PencilUpdateFlag : IDisposable
{
    readonly HoldCount _pauses = new(nameof(PencilUpdateFlag));

    public bool IsPaused => _pauses.Any;

    public Hold Pause() => _pauses.Take();
    public void Dispose() => _pauses.Dispose();
    public override string ToString() => _pauses.ToString();
}
