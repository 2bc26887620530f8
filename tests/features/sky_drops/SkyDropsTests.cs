using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class SkyDropsTests : IDisposable
{
    readonly UIStage _stage = new(108, 192);
    readonly SkyDrops _drops;

    public SkyDropsTests() => _drops = new(_stage.Root.Content, B.TemplateSync(AddressUtils.Of(nameof(SkyDrop)))!);

    [Fact]
    public void A_full_sky_has_room_again_when_a_drop_is_down_or_it_is_cleared()
    {
        List<SkyDrop> falling = [.. Enumerable.Range(0, 24).Select(_ => Drop(drop => drop.Show(CatType.Normal)))];
        _stage.Pass(4.4);
        Assert.Null(_drops.Rent());

        _stage.StepUntil(() => _drops.Rent() is not null);
        Assert.Contains(_drops.Rent(), falling);
        Assert.Equal(-960 - 400, _drops.Rent()!.Node.LocalPosition.Y, 0.1f);

        _drops.Clear();
        _stage.Step();
        Assert.Equal((falling[0], 0), (_drops.Rent(), TweenManager.Count));
    }

    [Fact]
    public void A_large_drop_begins_further_out() =>
        Assert.Equal(960 + 480, Drop(drop =>
        {
            drop.Show(CatType.Normal);
            drop.Size = 400;
        }).Node.LocalPosition.Y, 0.1f);

    [Fact]
    public void A_texture_gets_a_frame_and_not_the_late_outline_of_the_furniture_before_it()
    {
        SkyDrop first = Drop(drop => drop.Show(InteriorKey.Tutorial));
        _drops.Clear();

        Drop(drop => drop.Show(new Texture(264, 132)));
        _stage.Pass(0.5);

        Assert.Equal(new Vector2(152, 86), first.Node.FindChild("PictureFrame")!.Rect!.SizeDelta);
        Assert.False(first.Node.FindChild("Outline")!.SceneObject.ActiveSelf);
    }

    public void Dispose() => _stage.Dispose();

    SkyDrop Drop(Action<SkyDrop> show)
    {
        SkyDrop drop = _drops.Rent()!;
        show(drop);
        _drops.Fall(drop);
        return drop;
    }
}
