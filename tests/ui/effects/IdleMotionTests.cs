using Lanternloft.Baker;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public class IdleMotionTests
{
    [Theory]
    [InlineData("node", "bob 20 1", 0.3f, 0.7f)]
    [InlineData("rect", "bob 20 1", 30, 70)]
    [InlineData("rect", "hop 20 1", 50, 70)]
    [InlineData("rect", "shake 5 1", 50, 50)]
    public void A_part_moves_around_its_place_in_the_units_of_its_drawing(string kind, string move, float lowest, float highest)
    {
        using var bake = new TestBake(new ArtStep(), new TemplateStep())
            .Write("art/pond/Pond.svg", $"""
                <svg viewBox="-100 -100 200 200" parts="only">
                  <g class="part" id="Fish" data-move="{move}" transform="translate(0 -50)"><circle r="9"/></g>
                </svg>
                """)
            .Write("templates/Pond.xml", $"""<template><{kind} art="Pond"/></template>""");
        bake.Bake();
        using var stage = new Stage(64, 64);
        Node fish = bake.Load<Template>("Pond").Instantiate(parent: null).Node[0];

        List<float> heights = [];
        for (int step = 0; step < 60; step++)
        {
            stage.Pass(seconds: 1 / 60.0);
            heights.Add(fish.LocalPosition.Y);
        }

        Assert.Equal(lowest, heights.Min(), tolerance: highest / 50);
        Assert.Equal(highest, heights.Max(), tolerance: highest / 50);
    }
}
