using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class MotionPassTests
{
    [Theory]
    [InlineData("<TweenBhv/>", "needs a def")]
    [InlineData("<ClickTween def='FadeIn_0_15'/>", "no group, graphic or sprite to fade")]
    [InlineData("<TweenBhv def='SpeechBubble_Boing' target='Inner'/><node name='Inner'/>", "'Inner', which is no rectangle")]
    [InlineData("<TweenSeq seq='Tada' targets='.'/>", "a target for each of Rotate_Loop_3_0, FadeIn_0_30")]
    [InlineData("<CanvasGroup/><TweenSeq seq='Tada' targets='. Inner'/><rect name='Inner'/>", "FadeIn_0_30 on 'Inner'")]
    [InlineData("<ClickExit/>", "needs a CanvasGroup")]
    [InlineData("<ClickFeedback anim='Sunk'/>", "needs a ClickSunk")]
    [InlineData("<ClickFeedback anim='Animator'/>", "needs an animator")]
    [InlineData("<rect scale='-1 1'><ClickFeedback/></rect>", "would reset the scale")]
    [InlineData("<ClickFeedback scaled='Face'/><rect name='Face' scale='0.8'/>", "would reset the scale")]
    public void A_motion_without_what_it_moves_fails_the_bake(string content, string problem)
    {
        using var bake = new TestBake(new TemplateStep())
            .Write("templates/Piece.xml", $"<template><rect>{content}</rect></template>");

        Assert.Contains(problem, Assert.Single(bake.Problems()));
    }
}
