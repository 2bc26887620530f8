using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Tests.Baker;

[Collection(typeof(SharedState))]
public sealed class AuthoredTextFormTests : IDisposable
{
    static readonly TextKey _buy = new((TextsetId)0x10, NameHash.Of("Buy"));

    readonly Workbench _bench = new();

    public AuthoredTextFormTests() => _bench.Bake.Write("texts/en/Shop.txt", "@id 0x10\nBuy: Buy {0} for {1}");

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void A_template_names_a_line_with_its_variables()
    {
        var sign = _bench.Spawn<TextSign>("""
            <node><TextSign key="Shop.Buy" forms="Shop.Buy, Shop.Buy CatName=Rock Identity, Time=90, 'No. 1', "/></node>
            """);

        TextForm withVariables = Form(_buy).Var_CatName(CatType.Rock).Var(TextUsage.Identity, default);
        Assert.Equal(_buy, sign.Key);
        Assert.Equal([_buy, withVariables, TextForm.Var(TextUsage.Time, 90), TextForm.Literal("No. 1"), default], sign.Forms);
    }

    [Theory]
    [InlineData("Shop.By", "There is no line 'Shop.By'. Did you mean 'Shop.Buy'?")]
    [InlineData("Shops.Buy", "There is no text set 'Shops'. Did you mean 'Shop'?")]
    [InlineData("Shop.Buy Catname", "There is no usage 'Catname'. Did you mean 'CatName'?")]
    [InlineData("Time=soon", "'soon' is neither a number nor a cat.")]
    [InlineData("Buy", "\"Buy\" is no text; write Set.Line")]
    public void A_wrong_name_fails_the_bake(string text, string problem)
    {
        _bench.Template("Piece", $"""<node><TextSign forms="{text}"/></node>""");

        Assert.Contains($"Piece.xml:1: {problem}", Assert.Single(_bench.Bake.Problems()));
    }
}

public sealed class TextSign : Component
{
    [TemplateField] public TextKey Key { get; set; }

    [TemplateField] public TextForm[] Forms { get; set; } = [];
}
