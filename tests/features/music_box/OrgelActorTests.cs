using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class OrgelActorTests : IDisposable
{
    static readonly OrgelKey _key = new(7, 1);

    readonly UIStage _stage = new();
    readonly OrgelActor _box;

    public OrgelActorTests() => _box = _stage.Show<OrgelActor>("OrgelActor");

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Ornaments_that_are_still_to_be_won_are_flat_shapes_with_a_rim_and_a_glint()
    {
        Fill(OrgelState.CreateUnlocked(_key), won: 3);

        Assert.Equal(GraphicMaterialKind.Normal, Ornament(2).material);
        Assert.Equal(GraphicMaterialKind.Solid, Ornament(3).material);
        Assert.Equal((1, 3), (Container(2).ChildCount, Container(3).ChildCount));

        Fill(OrgelState.CreateCompleted(_key));
        Assert.Equal((GraphicMaterialKind.Normal, 1), (Ornament(3).material, Container(3).ChildCount));
    }

    [Fact]
    public void A_tap_on_an_ornament_tells_its_level_and_selecting_it_asks_what_it_will_be()
    {
        List<OrgelLevel> tapped = [];
        _box.OnClickOrnament += tapped.Add;
        Fill(OrgelState.CreateUnlocked(_key), won: 3);

        _stage.Click(Ornament(12));
        Assert.Equal([(OrgelLevel)12], tapped);

        _box.SetSelected((OrgelLevel)12);
        int children = Container(12).ChildCount;
        Assert.True(Question(12)!.SceneObject.ActiveSelf);

        _box.SetSelected(OrgelLevel.First);
        Assert.False(Question(12)!.SceneObject.ActiveSelf);
        Assert.Null(Question(0));

        _box.SetSelected((OrgelLevel)12);
        Assert.Equal(children, Container(12).ChildCount);
    }

    [Fact]
    public void The_spring_of_a_finished_box_lifts_its_dome_and_another_box_has_it_on()
    {
        List<bool> lifted = [];
        _box.DomeOffChanged += lifted.Add;
        Fill(OrgelState.CreateCompleted(_key));
        _box.SetSpringLive(true);
        Clickable spring = _box.Node.FindDeep("Spring")!.SceneObject.Get<Clickable>()!;

        spring.ProxyClick();
        spring.ProxyClick();
        Assert.Equal([true], lifted);

        _stage.Pass(1);
        Fill(OrgelState.CreateCompleted(_key));
        _stage.Pass(1);
        Assert.Equal([true, false], lifted);
        Assert.Equal(0, _box.Node.FindDeep("Dome")!.LocalPosition.Y, precision: 2);
    }

    void Fill(OrgelState state, int won = 0)
    {
        for (int level = 0; level < won; level++) state.SetCompleted((OrgelLevel)level);
        _box.FillContent(state, _stage.Finish(OrgelNeeds.LoadAsync(_key)), clickable: true, setOrnamentVisibility: true);
        _stage.Step(2);
    }

    Node Container(int level) => _box.Node.FindDeep($"{level:D2}")!;

    UIGraphic Ornament(int level) => Container(level).FindDeep($"Ornament{level:D2}")!.SceneObject.Get<UIGraphic>()!;

    Node? Question(int level) => Container(level).FindChild("OrgelQuestion");
}
