namespace Lanternloft.Baker;

/// <summary>Ends a job at a mistake that leaves nothing else to check. Else use <see cref="BakeContext.Error"/>.</summary>
sealed class BakeException(SourcePlace place, string sentence) : Exception(sentence)
{
    public BakeProblem Problem => new(place, Message);
}
