using Microsoft.CodeAnalysis;

namespace Lanternloft.Generators;

/// <summary>
/// What one class adds to a generated file, or why it cannot. Equal pieces let the compiler keep the last output.
/// </summary>
readonly record struct Piece(string? Code, Diagnostic? Problem = null)
{
    public static Piece Refused(DiagnosticDescriptor rule, Location place, ISymbol culprit) =>
        new(null, Diagnostic.Create(rule, place, culprit.Name));

    public static Piece Refused(DiagnosticDescriptor rule, ISymbol culprit) => Refused(rule, culprit.Locations[0], culprit);
}
