using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Lanternloft.Tests.Generators;

/// <summary>A file that a generator reads while compiling.</summary>
sealed class AuthoredFile(string path, string text) : AdditionalText
{
    public override string Path => path;

    public override SourceText GetText(CancellationToken cancellationToken = default) => SourceText.From(text);
}
