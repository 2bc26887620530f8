using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Tests.UI;
using Family = Lanternloft.Content.UIPaletteFamily;
using Row = Lanternloft.Content.UIPaletteRow;

namespace Lanternloft.Tests.Content;

public sealed class PaletteRowTests
{
    [Theory]
    [InlineData(9, Family.NonogramPlayButton)]
    [InlineData(10, Family.AscensionMedal01)]
    [InlineData(1205, Family.AchievementCard)]
    public void A_family_owns_the_rows_up_to_its_last(ushort row, Family family) =>
        Assert.Equal(family, UIPaletteRows.FamilyOf((Row)row));

    [Fact]
    public void Keys_find_their_rows()
    {
        Assert.All(Enum.GetValues<NonogramSkinKey>(), skin =>
            Assert.Equal($"PressedFace_{skin}", $"{UIPaletteRows.Of(Family.PressedFace, skin)}"));
        Assert.Equal(Row.TitleLogo_Halloween, UIPaletteRows.KeyRows(Family.TitleLogo)[13]);
        Assert.DoesNotContain(
            UIPaletteRows.DefaultOf(Family.AscensionTransitionLogo), UIPaletteRows.KeyRows(Family.AscensionTransitionLogo));
    }

    [Fact]
    public void Keys_without_a_row_throw() => Assert.All<Action>(
        [
            () => UIPaletteRows.FamilyOf((Row)1206),
            () => UIPaletteRows.TitleLogo((TowerSkinKey)3),
            () => UIPaletteRows.NonogramPlayButton(NonogramTrack.Orgel),
            () => UIPaletteRows.Of(Family.AchievementCard, NonogramSkinKey.SkyDay),
        ],
        lookUp => Assert.Throws<ArgumentOutOfRangeException>(lookUp));
}

[Collection(typeof(SharedState))]
public sealed class PaletteTests : GraphicFixture
{
    [Theory]
    [InlineData(Row.NonogramPlayButton_Standard_Normal, "", 128, 0, 255, 0x6CBF84)]
    [InlineData(Row.AscensionMedal01_Bronze, "", 0, 0, 255, 0x8A4F2B)]
    [InlineData(Row.AchievementCard_Green, "", 128, 0, 255, 0x9BD8A6)]
    [InlineData(Row.AchievementCard_Green, "Card-premult", 64, 0, 128, 0x4E6C53)]
    [InlineData(Row.TitleLogo_Day, "Title_Logo_Tone", 128, 128, 255, 0x7B5D1E)]
    public void A_tone_takes_its_colour_from_the_row(Row row, string texture, byte tone, byte blue, byte alpha, uint shown)
    {
        var image = Image(100, new(tone, 0, blue, alpha), textureName: texture);

        With(image.SceneObject.Add<UIPaletteMaterialModifier>(), "family", UIPaletteRows.FamilyOf(row)).Row = row;

        AssertNear(Color32.FromRgb(shown), At(0, 0));
    }

    [Fact]
    public void A_row_of_another_family_is_refused()
    {
        var palette = With(Image(100, White).SceneObject.Add<UIPaletteMaterialModifier>(), "family", Family.TitleLogo);

        palette.Row = Row.PushFace_Pool;

        Assert.Equal(Row.TitleLogo_Day, palette.Row);
        Log.AssertOnly("row of another family - row=PushFace_Pool, family=TitleLogo");
    }
}
