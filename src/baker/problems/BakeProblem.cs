namespace Lanternloft.Baker;

/// <summary>A mistake in a source, told so that its author can mend it.</summary>
sealed record BakeProblem(SourcePlace Place, string Sentence)
{
    public override string ToString() => $"{Place}: {Sentence}";
}
