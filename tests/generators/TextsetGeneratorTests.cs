extern alias generators;
using generators::Lanternloft.Generators;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Lanternloft.Tests.Generators;

public sealed class TextsetGeneratorTests
{
    [Fact]
    public void A_new_set_can_be_used_in_code_before_it_has_an_id()
    {
        GeneratorDriverRunResult result = CSharpGeneratorDriver
            .Create([new TextsetGenerator().AsSourceGenerator()], [new AuthoredFile("assets/texts/en/Tea.txt", "Title: Tea\n")])
            .RunGenerators(CSharpCompilation.Create("Sample")).GetRunResult();

        string code = string.Concat(result.GeneratedTrees);
        Assert.Contains("Tea = 0x", code);
        Assert.Contains("enum Tea : uint", code);
        Assert.Contains("Title = 0x", code);
    }
}
