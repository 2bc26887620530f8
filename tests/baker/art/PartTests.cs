using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

[Collection(typeof(SharedState))]
public sealed class PartTests : IDisposable
{
    const string Toy = """
        <svg viewBox="-100 -100 200 200" pivot="origin" parts="too" scale="2" fill="#0000FF">
          <defs><clipPath id="half"><rect x="-100" y="-100" width="100" height="200"/></clipPath></defs>
          <rect x="-90" y="-90" width="180" height="180"/>
          <g transform="translate(20 0) scale(2)">
            <g class="part" id="Body" transform="translate(-10 10)">
              <rect class="paper" x="-30" y="-30" width="60" height="60" fill="#FF0000"/>
              <g class="part" id="Eye" transform="translate(0 -20)"><circle r="15" fill="#00FF00" clip-path="url(#half)"/></g>
              <g class="part" id="Lid" opacity="0"><circle r="25" fill="#FFFFFF"/></g>
              <rect x="-40" y="-22" width="80" height="4" fill="#FFFF00"/>
            </g>
          </g>
          <circle data-seat="Sit" cx="50" cy="-90" r="0"/>
        </svg>
        """;

    readonly Stage _stage = new(400, 400);
    readonly TestBake _bake = new TestBake(new ArtStep(), new TemplateStep())
        .Write("colors.txt", "").Write("art/toys/Toy.svg", Toy);

    [Fact]
    public void The_parts_set_together_look_like_the_whole_drawing()
    {
        SceneObject parts = Show("""<node art="Toy"/>""");
        Screenshot together = _stage.Look();

        parts.SetActive(false);
        new SceneObject("Whole").Add<SpriteRenderer>().Sprite = _bake.Load<Sprite>("Toy");
        Screenshot whole = _stage.Look();

        Assert.Equal(new Color32(0, 255, 0), together[180, 210]);
        Assert.All(together.Pixels.Zip(whole.Pixels), pair =>
            Assert.True(Vector4.Distance(((Color)pair.First).ToVector4(), ((Color)pair.Second).ToVector4()) < 0.1f));
    }

    [Fact]
    public void A_part_stands_at_its_pivot_is_trimmed_and_can_be_changed_by_the_template()
    {
        Node toy = Show("""<node art="Toy"><part path="Lid" active="true"/></node>""").Node;

        Assert.Equal(new Vector3(0, 0.2f, 0), toy.FindChild("Body/Eye")!.Position);
        Assert.Equal(new Vector3(0.5f, 0.9f, 0), toy.FindChild("Seat")!.Position);
        Assert.InRange(_bake.Load<Sprite>("Toy_Eye").Bounds.Front.Width, 0.3f, 0.34f);
        Assert.Equal(Color32.White, _stage.Look()[200, 160]);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _bake.Dispose();
    }

    SceneObject Show(string root)
    {
        _bake.Write("templates/Shown.xml", $"<template>{root}</template>").UseAsGameAssets();
        new SceneObject("Camera").Add<Camera>().OrthographicSize = 1;
        return B.LoadSync<Template>(AddressUtils.Of("Shown"))!.Instantiate(parent: null);
    }
}
