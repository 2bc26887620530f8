namespace Lanternloft.Foundation;

public interface ITraceSink
{
    /// <summary>The sink owns the batch until it hands it to <see cref="Trace.Recycle"/>.</summary>
    /// <param name="now">Write it without delay: the game may be about to end.</param>
    void Sealed(TraceBatch batch, bool now);
}
