using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Lanternloft.Generators;

/// <summary>Keeps the compiler from calling a field "never assigned" that templates assign.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class TemplateFieldSuppressor : DiagnosticSuppressor
{
    static readonly SuppressionDescriptor _neverAssigned = new("LLS001", "CS0649", "Templates assign this field.");

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => [_neverAssigned];

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (Diagnostic warning in context.ReportedDiagnostics)
        {
            if (warning.Location.SourceTree is not { } tree) continue;

            SyntaxNode declaration = tree.GetRoot(context.CancellationToken).FindNode(warning.Location.SourceSpan);
            ISymbol? field = context.GetSemanticModel(tree).GetDeclaredSymbol(declaration, context.CancellationToken);
            if (field?.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "TemplateFieldAttribute") == true)
                context.ReportSuppression(Suppression.Create(_neverAssigned, warning));
        }
    }
}
