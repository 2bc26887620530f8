using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Lanternloft.Generators;

/// <summary>
/// Reads the injection marks, and writes the expressions that fetch what they ask for from a provider named dp.
/// </summary>
static class Marks
{
    public const string Kit = "Lanternloft.Foundation";
    public const string ConstructorMethod = "DI_Constructor";

    /// <summary>A quick look at the text alone. It runs on every edit, so it stays out of method bodies.</summary>
    public static bool MayBeMarked(SyntaxNode node) =>
        node is ClassDeclarationSyntax or RecordDeclarationSyntax
        && node.DescendantNodes(inner => inner == node || inner is not (TypeDeclarationSyntax or BlockSyntax or ExpressionSyntax))
            .Any(inner => inner is MethodDeclarationSyntax { Identifier.Text: ConstructorMethod }
                || (inner is AttributeSyntax { Name: var name }
                    && name.GetLastToken().Text.StartsWith("Inject", StringComparison.Ordinal)));

    public static bool Is(ITypeSymbol? type, string name) =>
        type?.Name == name && type.ContainingNamespace.ToDisplayString() == Kit;

    public static bool IsInjected(ISymbol symbol) => MarkOf(symbol) is not null;

    public static bool IsRequired(ISymbol symbol) => Is(MarkOf(symbol)?.AttributeClass, "InjectAttribute");

    public static bool IsChosen(IMethodSymbol constructor) =>
        constructor.GetAttributes().Any(attribute => Is(attribute.AttributeClass, "InjectConstructorAttribute"));

    public static string FullName(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    public static IEnumerable<INamedTypeSymbol> BasesOf(INamedTypeSymbol type)
    {
        for (INamedTypeSymbol? above = type.BaseType; above is not null; above = above.BaseType)
            yield return above;
    }

    /// <param name="fallback">What an optional request gives when nothing is bound.</param>
    public static string Request(ISymbol symbol, ITypeSymbol type, string fallback)
    {
        AttributeData? mark = MarkOf(symbol);
        uint id = mark?.ConstructorArguments.FirstOrDefault().Value as uint? ?? 0;
        if (id == 0 && Is(type, "DiContainer")) return "dp.Di";

        string key = id == 0 ? "" : $"(global::{Kit}.BindId){id}";
        if (!Is(mark?.AttributeClass, "InjectOptionalAttribute")) return $"dp.Resolve<{FullName(type)}>({key})";

        string found = $"{(symbol is IFieldSymbol ? "field" : "parameter")}_{symbol.Name}";
        return $"dp.TryResolve<{FullName(type)}>({key}{(id == 0 ? "" : ", ")}out var {found}) ? {found} : {fallback}";
    }

    public static string Arguments(IMethodSymbol method) =>
        string.Join(", ", method.Parameters.Select(parameter => Request(parameter, parameter.Type, DefaultOf(parameter))));

    static string DefaultOf(IParameterSymbol parameter) =>
        parameter is { HasExplicitDefaultValue: true, ExplicitDefaultValue: { } value }
            ? $"({FullName(parameter.Type)})({Literal(value)})"
            : "default";

    static string? Literal(object value) =>
        SymbolDisplay.FormatPrimitive(value, quoteStrings: true, useHexadecimalNumbers: false);

    static AttributeData? MarkOf(ISymbol symbol) =>
        symbol.GetAttributes().FirstOrDefault(attribute => Is(attribute.AttributeClass?.BaseType, "InjectAttributeBase"));
}
