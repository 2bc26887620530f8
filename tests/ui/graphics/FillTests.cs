using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class FillTests : GraphicFixture
{
    [Fact]
    public void A_patterned_ground_shows_through_where_its_pattern_is_clear()
    {
        UISolid ground = Solid(400, White);
        var pattern = Stage.Add<UITexturePattern>(400, 400, ground.Node);
        UIPatternBG fill = With(With(ground.SceneObject.Add<UIPatternBG>(), "base", ground), "pattern", pattern);
        var blue = new Color32(0, 0, 255);

        fill.FillContent(new() { BaseColor = Red, PatternColor = blue, PatternTexture = Engine.Easel.Picture(1, White) });
        AssertNear(blue, At(0, 0));

        fill.FillContent(new() { BaseColor = Red, PatternColor = blue, PatternTexture = Engine.Easel.Picture(1, new Color32()) });
        AssertNear(Red, At(0, 0));
    }

    [Fact]
    public void A_piece_of_furniture_shows_its_name_and_its_price_where_there_is_a_place_for_them()
    {
        InteriorInfo first = Tables.Interior[CatType.Normal][0], second = Tables.Interior[CatType.Pirate][5];
        var button = Stage.Show<PriceButton>("PriceButton");
        LText price = button.SceneObject.GetDown<LText>(Search.Active)!, name = Stage.Add<LText>(800, 100);
        InteriorInfoFill Fill() => Stage.Add<InteriorInfoFill>(0, 0);

        With(Fill(), "name", name).FillContent(first);
        With(Fill(), "priceButton", button).FillContent(second);
        Stage.Step();

        Assert.Equal((new TextForm(first.Key.Name()), $"{second.Price.Val}"), (name.TextForm, price.ShownText));
    }
}
