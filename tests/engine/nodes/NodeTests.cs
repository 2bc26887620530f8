namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class NodeTests : IDisposable
{
    readonly Frames _frames = new();
    readonly RectNode _parent = new SceneObject("parent", rect: true).Rect!;
    readonly RectNode _child;

    public NodeTests()
    {
        _parent.SizeDelta = new(200, 100);
        _child = new SceneObject("child", _parent, rect: true).Rect!;
    }

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void World_values_follow_a_parent_at_once_also_when_inactive()
    {
        _child.LocalPosition = new(10, 0, 0);
        int stamp = _child.WorldStamp;
        _parent.SceneObject.SetActive(false);

        (_parent.LocalPosition, _parent.LocalEuler, _parent.LocalScale) = (new(1, 2, 3), new(0, 0, 90), new(2, 3, 1));

        AssertNear(new(1, 22, 3), _child.Position);
        AssertNear(new(0, 0, 90), _child.Euler);
        AssertNear(new(2, 3, 1), _child.WorldScale);
        Assert.NotEqual(stamp, _child.WorldStamp);
    }

    [Theory]
    [InlineData(0.0001f, 0.0001f, 0.0001f)]
    [InlineData(-2, 3, 1)]
    [InlineData(1, 1, 0)]
    public void Points_come_back_from_the_world(float x, float y, float z)
    {
        _parent.LocalScale = _child.LocalScale = new(x, y, z);
        _child.LocalEuler = new(0, 0, 30);

        AssertNear(new(5, -7, 0), _child.ToLocal(_child.ToWorld(new(5, -7, 0))));
    }

    [Theory]
    [InlineData(0, 0, -90, 0, 0, 270)]
    [InlineData(10, 20, 390, 10, 20, 30)]
    [InlineData(-30, 200, 100, 330, 200, 100)]
    public void Angles_are_read_from_0_to_360(float x, float y, float z, float readX, float readY, float readZ)
    {
        _child.LocalEuler = new(x, y, z);

        AssertNear(new(readX, readY, readZ), _child.LocalEuler);
        AssertNear(new(readX, readY, readZ), _child.Euler);
    }

    [Fact]
    public void Setting_one_angle_keeps_the_others()
    {
        _child.LocalEuler = new(180, 0, 0);
        _child.LocalEuler = _child.LocalEuler with { Z = 45 };

        Assert.Equal(new(180, 0, 45), _child.LocalEuler);
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(-2, 2)]
    public void Keeping_the_world_keeps_all_four_corners(float scaleX, float scaleY)
    {
        RectNode other = new SceneObject("other", rect: true).Rect!;
        (other.SizeDelta, other.LocalPosition) = (new(50), new(7, 8, 9));
        (other.LocalEuler, other.LocalScale) = (new(0, 0, 40), new(scaleX, scaleY, 1));
        _child.Stretch();
        (_child.LocalEuler, _parent.LocalScale) = (new(0, 0, 25), new(3));
        Vector3[] before = CornersOf(_child);

        RectNode copy = _child.SceneObject.Clone(other, keepWorld: true).Rect!;
        _child.SetParent(other, keepWorld: true);

        Assert.All(before.Zip(CornersOf(_child)), corner => AssertNear(corner.First, corner.Second));
        Assert.All(before.Zip(CornersOf(copy)), corner => AssertNear(corner.First, corner.Second));
    }

    [Theory]
    [InlineData(0.5f, 0.5f, 0.5f, -10, 20)]
    [InlineData(0, 1, 0.5f, -110, 220)]
    [InlineData(0, 0.25f, 0, -100, 70)]
    [InlineData(1, 1.5f, 1, 80, 120)]
    public void Anchors_and_pivot_place_a_rectangle(float min, float max, float pivot, float left, float width)
    {
        _child.SizeDelta = new(20, 0);
        (_child.AnchorMin, _child.AnchorMax, _child.Pivot) = (new(min), new(max), new(pivot));

        RectF placed = _child.BoundsIn(_parent).Front;
        Assert.Equal((left, width), (placed.X, placed.Width));
    }

    [Fact]
    public void A_stretched_child_follows_its_parent_and_keeps_its_offsets()
    {
        _child.Stretch();
        _child.OffsetMin = new(10, 20);
        _child.OffsetMax = new(-30, 0);

        (_parent.SizeDelta, _parent.Pivot) = (new(400, 300), Vector2.Zero);

        Assert.Equal([new(10, 20, 0), new(10, 300, 0), new(370, 300, 0), new(370, 20, 0)], CornersOf(_child));
    }

    [Fact]
    public void Size_and_local_position_can_be_written_without_touching_the_anchors()
    {
        (_child.AnchorMin, _child.AnchorMax) = (new(0, 1), new(1, 1));

        _child.SetSize(0, 50);
        _child.LocalPosition = new(5, 5, 1);

        Assert.Equal((new(-150, 0), new(5, -45), 50), (_child.SizeDelta, _child.AnchoredPosition, _child.LocalRect.Width));
    }

    [Theory]
    [InlineData(3, 4)]
    [InlineData(0, 0)]
    public void Making_a_rectangle_keeps_place_order_and_children(float x, float y)
    {
        var plain = new SceneObject("plain", _parent);
        plain.Node.SetFirst();
        plain.Node.LocalPosition = new(x, y, 5);
        _parent.Pivot = Vector2.Zero;
        Node inner = new SceneObject("inner", plain.Node).Node;

        RectNode rect = plain.MakeRect();
        rect.SizeDelta = new(10);

        Assert.Equal((rect, rect, new(x, y, 5)), (_parent[0], inner.Parent, inner.Position));
    }

    [Theory]
    [InlineData(0, 95, 0, true)]
    [InlineData(95, 0, 0, false)]
    [InlineData(0, 95, 10, false)]
    [InlineData(0, 105, -10, true)]
    public void A_turned_rectangle_is_hit_where_it_is_seen(float x, float y, float rightInset, bool isHit)
    {
        var camera = new SceneObject("camera").Add<Camera>(camera => camera.OrthographicSize = 300);
        (_parent.LocalPosition, _parent.LocalEuler) = (new(20, 30, 10), new(0, 0, 90));
        Vector2 screen = camera.WorldToScreen(new(20 + x, 30 + y, 0));

        Assert.Equal(isHit, _parent.Contains(screen, camera, new(0, 0, rightInset, 0)));
        Assert.True(_parent.TryToLocal(screen, camera, out Vector2 local));
        AssertNear(new(y, -x, 0), new(local, 0));
    }

    [Fact]
    public void A_rectangle_scaled_to_nothing_is_never_hit()
    {
        _parent.LocalScale = new(0, 1, 1);

        Assert.False(_parent.Contains(Vector2.Zero, camera: null));
    }

    static Vector3[] CornersOf(RectNode rect)
    {
        var corners = new Vector3[4];
        rect.GetWorldCorners(corners);
        return corners;
    }

    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.002f, $"Expected {expected}, but it is {actual}.");
}
