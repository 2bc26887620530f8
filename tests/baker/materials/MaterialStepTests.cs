using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class MaterialStepTests : IDisposable
{
    readonly TestBake _bake = new(new MaterialStep());

    public void Dispose() => _bake.Dispose();

    [Fact]
    public void A_material_gets_its_shader_keywords_numbers_and_colours()
    {
        Write("""shader="ui_additive" keywords="PREMULTIPLIED" _Color="#FF0000" _ClipSoftness="4 0.5" """).Bake();

        var glow = _bake.Load<Material>("Glow");
        Assert.Equal(("ui_additive", true), (glow.Shader.Name, glow.HasKeyword(Material.Premultiplied)));
        Assert.Equal(new(1, 0, 0), glow.GetColor(ShaderProp.Color));
        Assert.Equal(new(4, 0.5f, 0, 0), glow.GetVector(ShaderProp.ClipSoftness));
    }

    [Theory]
    [InlineData("""shader="ui_solit" """, "Did you mean 'ui_solid'?")]
    [InlineData("""shader="ui_solid" _Colour="1" """, "Did you mean '_Color'?")]
    [InlineData("""shader="ui_solid" _MainTex="Nowhere" """, "'Nowhere'")]
    public void A_mistake_is_named(string attributes, string expected) =>
        Assert.Contains(expected, Assert.Single(Write(attributes).Problems()));

    TestBake Write(string attributes) =>
        _bake.Write("materials/test.xml", $"""<materials><material name="Glow" {attributes}/></materials>""");
}
