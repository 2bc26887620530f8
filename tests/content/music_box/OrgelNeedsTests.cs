using Lanternloft.Content;
using Lanternloft.Downloads;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public sealed class OrgelNeedsTests : IDisposable
{
    static readonly OrgelKey _box = new(12, 4);

    readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Each_of_the_48_boxes_has_14_ornaments_with_a_glow_and_a_sharper_version()
    {
        foreach (OrgelKey key in OrgelUtils.TraverseOrgelKeys())
        {
            OrgelContent content = B.TemplateSync(OrgelContentLoader.Content(key))!.Root.Get<OrgelContent>()!;
            Assert.Equal(OrgelState.LevelCount, content.Ornaments.Length);
            Assert.All(content.Ornaments, ornament => Assert.NotNull(ornament.Object.Get<UIIcon>()!.Sprite));
            for (OrgelLevel level = OrgelLevel.First; level <= OrgelLevel.Last; level++)
                Assert.NotNull(B.SpriteSync(OrgelContentLoader.Outline(key, level)));

            var (sharp, outline) = OrgelContentFiles.Of(key)!.Value;
            Assert.Equal((PixelFormat.Rgba8, PixelFormat.Alpha8), (sharp.Format, outline.Format));
        }
        Assert.Null(OrgelContentFiles.Of(new(12, 5)));
    }

    [Fact]
    public void The_glow_of_the_first_level_comes_with_the_box_and_the_others_are_loaded_for_it()
    {
        Assert.Throws<InvalidOperationException>(() => OrgelContentLoader.LoadOutline(new(_box), OrgelLevel.First));

        OrgelNeeds loaded = _stage.Finish(OrgelNeeds.LoadAsync(_box));
        Assert.Same(loaded.Glow, OrgelContentLoader.LoadOutline(loaded, OrgelLevel.First));
        Assert.Equal("MusicBox1204_05_Glow", OrgelContentLoader.LoadOutline(loaded, (OrgelLevel)5)!.Name);
    }

    [Fact]
    public void A_sharpened_atlas_is_freed_with_its_last_user_and_comes_back_sharp()
    {
        Texture atlas = _stage.Finish(OrgelNeeds.LoadAsync(_box)).Glow!.Texture;
        Vector2 sharp = atlas.Size;
        SceneObject gallery = new("Gallery"), screen = new("Screen");
        FilledAtlases.Use(gallery, atlas);
        FilledAtlases.Use(screen, atlas);

        gallery.DestroyNow();
        Assert.False(atlas.IsGivenBack);
        screen.DestroyNow();
        Assert.True(atlas.IsGivenBack);

        _stage.Finish(OrgelNeeds.LoadAsync(_box));
        Assert.Equal((false, sharp), (atlas.IsGivenBack, atlas.Size));
    }

    [Theory]
    [InlineData(0b0000, new int[0])]
    [InlineData(0b1010, new[] { 1, 3 })]
    public void A_month_loads_and_gives_only_the_boxes_that_are_shown(byte shown, int[] given)
    {
        OrgelMonthNeeds loaded = _stage.Finish(Needs.LoadAsync(new OrgelMonthNeeds(Month.First, shown)));

        Assert.Equal(given, Enumerable.Range(0, 4).Where(idx => loaded[(byte)idx]?.Content is not null));
    }
}
