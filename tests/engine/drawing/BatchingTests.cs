using Lanternloft.Trials;
using static Lanternloft.Tests.Engine.Easel;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class BatchingTests
{
    const int BytesAnElement = 80;

    [Fact]
    public void A_still_screen_is_one_draw_and_nothing_else() =>
        Assert.Equal((new DrawCounts(Draws: 1, UploadedBytes: 0, Rebuilds: 0), 0), DrawingBenchmark.CountStillFrame());

    [Fact]
    public void Screens_and_window_sizes_that_are_gone_leave_nothing_on_the_graphics_card()
    {
        // A leak shows every time. What other tests have left in the engine's stores can make a difference only once.
        Assert.False(Grows() && Grows());

        static bool Grows() => ScreenChurnTrial.GrowthOver(screens: 60).GpuObjects > 0;
    }

    [Fact]
    public void Turned_and_tinted_sprites_look_as_another_library_draws_them() =>
        Assert.InRange(DrawingBenchmark.PictureDifference(300), 0, 0.5);

    [Fact]
    public void A_still_frame_with_world_renderers_groups_and_shared_meshes_allocates_nothing()
    {
        using var easel = new Easel();
        easel.Sheet(Red, easel.Sheet(Blue).SceneObject.Add<SortingGroup>()).DrawnSize = new(9, 9);
        easel.Box(Whole, Red, easel.Box(Whole, Red).SceneObject.Add<CanvasGroup>()).ShareMesh(Quad(Whole, Red));
        new SceneObject("Second").Add<Camera>();
        easel.Stage.Step(2);

        Assert.Equal(0, Allocations.Of(() => easel.Stage.Step()));
        Assert.Equal(default, easel.CountFrame() with { Draws = 0 });
    }

    [Theory]
    [InlineData("aaaa", 1)]
    [InlineData("aabb", 2)]
    [InlineData("abab", 4)]
    [InlineData("aBaA", 1)]
    public void Neighbours_of_one_texture_share_a_draw_also_across_culled_capitals(string row, int draws)
    {
        using var easel = new Easel();
        Texture a = Corners(), b = Corners();
        foreach (char letter in row)
            easel.Box(Whole, White, texture: letter is 'a' or 'A' ? a : b).Culled = char.IsUpper(letter);

        Assert.Equal(draws, easel.CountFrame().Draws);
    }

    [Fact]
    public void Moving_tinting_fading_and_clipping_upload_only_the_elements_concerned()
    {
        using var easel = new Easel();
        ElementRenderer[] boxes = [.. Enumerable.Range(0, 200).Select(_ => easel.Box(Whole, White))];
        CanvasGroup group = boxes[100].SceneObject.Add<CanvasGroup>();
        easel.Stage.Step();

        boxes[0].Rect!.AnchoredPosition = Vector2.One;
        boxes[50].Color = Red;
        group.Alpha = 0.5f;
        boxes[199].ClipTo(RectF.Unit);

        Assert.Equal(new(Draws: 1, 4 * BytesAnElement, Rebuilds: 0), easel.CountFrame());
    }

    [Fact]
    public void A_new_mesh_of_the_same_size_leaves_the_others_where_they_lie()
    {
        using var easel = new Easel();
        ElementRenderer[] boxes = [.. Enumerable.Range(0, 200).Select(_ => easel.Box(Whole, White))];
        easel.Stage.Step();

        boxes[3].SetMesh(Quad(Whole, Red));
        Assert.InRange(easel.CountFrame().UploadedBytes, 1, 200);
    }

    [Fact]
    public void After_any_changes_the_picture_is_that_of_a_canvas_built_afresh()
    {
        using var easel = new Easel();
        var rng = new Rng(7);
        Texture?[] textures = [null, Corners()];
        ElementRenderer[] boxes = [.. Enumerable.Range(0, 120).Select(i => easel.Box(new(i % 11 * 5, i / 11 * 5, 8, 8), White))];

        for (int round = 0; round < 60; round++)
        {
            for (int change = rng.Int(1, 50); change > 0; change--)
                ChangeSomething(boxes[rng.Int(0, boxes.Length)], rng.Int(0, round % 3 == 0 ? 7 : 5));
            Color32[] kept = easel.Look().Pixels;
            Assert.True(kept.SequenceEqual(LookAfresh()), $"The pictures differ in round {round}.");
        }

        void ChangeSomething(ElementRenderer box, int what)
        {
            if (what == 0) box.Color = Color.FromHsv(rng.Unit(), 1, 1);
            if (what == 1) box.Node.LocalEuler = new(0, 0, rng.Float(0, 360));
            if (what == 2) box.Culled = !box.Culled;
            if (what == 3) box.Texture = textures[rng.Int(0, 2)];
            if (what == 4) box.SetMesh(Stripes(rng.Int(0, 4)));
            if (what == 5) box.SceneObject.SetActive(!box.SceneObject.ActiveSelf);
            if (what == 6) box.Node.SiblingIndex = rng.Int(0, boxes.Length);
        }

        // A second canvas on top, with a black ground, so that the first keeps everything it has cached.
        Color32[] LookAfresh()
        {
            Canvas fresh = new SceneObject("Fresh", rect: true).Add<Canvas>();
            (fresh.Camera, fresh.SortingOrder) = (easel.Camera, 1);
            easel.Box(Whole, Black, fresh);
            foreach (ElementRenderer box in easel.Canvas.Node.Select(child => child.SceneObject.Get<ElementRenderer>()!))
            {
                var copy = box.SceneObject.Clone(fresh.Node, box.SceneObject.ActiveSelf).Get<ElementRenderer>()!;
                copy.SetMesh(box.Mesh);
                (copy.Texture, copy.Culled) = (box.Texture, box.Culled);
            }
            Color32[] pixels = easel.Look().Pixels;
            fresh.SceneObject.DestroyNow();
            easel.Stage.Step();
            return pixels;
        }
    }

    static Mesh Stripes(int count)
    {
        var stripes = new Mesh();
        Mesh stripe = Quad(new(-4, -4, 8, 2), White);
        var pieces = Enumerable.Range(0, count).Select(i => new MeshPiece(stripe, 0, Matrix4x4.CreateTranslation(0, i * 3, 0)));
        stripes.Combine([.. pieces], merge: true);
        return stripes;
    }
}
