using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class TweenFormTests : IDisposable
{
    readonly Frames _frames = new();
    readonly SceneObject _thing = new("Thing", rect: true);

    public void Dispose() => _frames.Dispose();

    [Theory]
    [InlineData(TweenAnimType.MoveY, typeof(RectNode), "localPosition.y", 0.25f)]
    [InlineData(TweenAnimType.RotateY, typeof(RectNode), "localEuler.y", 0.25f)]
    [InlineData(TweenAnimType.ScaleXY, typeof(RectNode), "localScale.y", 2.5f)]
    [InlineData(TweenAnimType.ScaleXY, typeof(RectNode), "localScale.z", 1)]
    [InlineData(TweenAnimType.SizeDeltaY, typeof(RectNode), "sizeDelta.y", 0.25f)]
    [InlineData(TweenAnimType.AnchorMinMaxX, typeof(RectNode), "anchorMax.x", 0.25f)]
    [InlineData(TweenAnimType.AnchorMinMaxX, typeof(RectNode), "anchorMax.y", 0.5f)]
    [InlineData(TweenAnimType.Fade, typeof(SpriteRenderer), "color.a", 0.25f)]
    [InlineData(TweenAnimType.Color, typeof(UISolid), "color.r", 0.25f)]
    [InlineData(TweenAnimType.Color, typeof(UISolid), "color.a", 1)]
    [InlineData(TweenAnimType.ColorFactor, typeof(UIColorFactor), "colorFactor", 0.25f)]
    [InlineData(TweenAnimType.Brightness, typeof(UIShine), "brightness", 0.25f)]
    [InlineData(TweenAnimType.ClipSoftness, typeof(Clipper), "softness.y", 2)]
    [InlineData(TweenAnimType.ClipPaddingMin, typeof(TargetClipper), "padding.y", 2.5f)]
    [InlineData(TweenAnimType.ClipPaddingMin, typeof(TargetClipper), "padding.z", 0)]
    public void A_form_moves_its_own_part_of_a_property(TweenAnimType type, Type kind, string path, float expected)
    {
        _thing.SetActive(false);
        Component target = _thing.Get(kind) ?? _thing.Add(kind);

        new TweenForm { AnimType = type, Value = new(0.25f, 2.5f, 0.5f, 0.5f) }.CreateTween(target).Complete();

        object? value = target;
        foreach (string step in path.Split('.')) value = FieldShape.Of(value!.GetType()).Find(step)!.Get(value);
        Assert.Equal(expected, (float)value!, 4);
    }

    [Fact]
    public void A_form_refuses_a_target_without_its_property() => Assert.Throws<ArgumentOutOfRangeException>(
        "target", () => new TweenForm { AnimType = TweenAnimType.Fade }.CreateTween(_thing.Node));

    [Fact]
    public void Every_definition_moves_its_object_and_leaves_it_at_rest_when_disabled()
    {
        using var log = new LogCapture();
        TweenDef[] defs = Enum.GetValues<TweenDef>()[1..];
        Assert.NotEmpty(defs);

        Assert.All(defs, def => MovesAndRests(group => group.SceneObject.Add<TweenBhv>(bhv => bhv.Def = def)));
        Assert.All(Enum.GetValues<TweenSeqDef>()[1..], seq => MovesAndRests(group => Play(group, seq)));
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void A_delayed_sequence_shows_its_poses_at_once()
    {
        var group = _thing.Add<CanvasGroup>();
        Play(group, TweenSeqDef.Badge_OutBack, TweenSeqDelay.Beat2);
        Assert.Equal((0.7f, 0), (_thing.Node.LocalScale.X, group.Alpha));

        _frames.Step(4);
        Assert.Equal(0, group.Alpha);
        _frames.Step();
        Assert.True(group.Alpha > 0);
    }

    [Fact]
    public void A_late_entry_waits_for_its_start()
    {
        var group = _thing.Add<CanvasGroup>();
        Play(group, TweenSeqDef.TapStamp);

        _frames.Pass(0.26);
        Assert.Equal((1, 1), (_thing.Node.LocalScale.X, group.Alpha));
        _frames.Pass(0.2);
        Assert.Equal(0, group.Alpha);
    }

    [Fact]
    public void Completing_a_sequence_ends_what_can_end_and_starts_what_is_endless()
    {
        var group = _thing.Add<CanvasGroup>();
        TweenSeq seq = Play(group, TweenSeqDef.SpeechBubble_BoingDongDong_Normal);
        _frames.Step(3);

        seq.Complete();
        Assert.Equal((1, 1, 0), (_thing.Node.LocalScale.X, group.Alpha, _thing.Rect!.AnchoredPosition.Y));

        _frames.Step(3);
        Assert.True(_thing.Rect.AnchoredPosition.Y > 0);
    }

    static TweenSeq Play(CanvasGroup group, TweenSeqDef seq, TweenSeqDelay delay = default) =>
        group.SceneObject.Add<TweenSeq>(added => (added.Seq, added.Delay) = (seq, delay));

    void MovesAndRests(Func<CanvasGroup, Component> play)
    {
        var group = new SceneObject("Mover", rect: true).Add<CanvasGroup>();
        var rest = Pose();
        Component player = play(group);

        bool hasMoved = false;
        for (int i = 0; i < 12; i++)
        {
            _frames.Step(1, 0.11);
            hasMoved |= Pose() != rest;
        }
        player.Enabled = false;

        Assert.Equal((true, rest, 0), (hasMoved, Pose(), TweenManager.Count));

        (Matrix4x4, float) Pose() => (group.Node.LocalToWorld, group.Alpha);
    }
}
