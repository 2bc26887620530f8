namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class ColliderTests : IDisposable
{
    readonly Stage _stage = new(8, 8);

    [Theory]
    [InlineData(8, 0, true)]
    [InlineData(6.1f, 0.9f, true)]
    [InlineData(5.9f, 0, false)]
    [InlineData(12, 0, false)]
    public void A_box_follows_a_mirrored_and_stretched_node(float x, float y, bool isHit)
    {
        var box = new SceneObject("Cat").Add<BoxCollider2D>();
        (box.Offset, box.Size) = (new Vector2(1, 0), new Vector2(2, 2));
        (box.Node.Position, box.Node.LocalScale) = (new Vector3(10, 0, 3), new Vector3(-2, 1, 1));

        Assert.Equal(isHit ? box : null, Colliders.At(new Vector2(x, y)));
    }

    [Fact]
    public void What_is_drawn_last_is_hit_among_the_enabled_on_the_asked_layers()
    {
        Collider2D onTop = Thing(order: 2, z: 5), nearer = Thing(order: 1, z: -1), farther = Thing(order: 1, z: 0);
        farther.SceneObject.Layer = 9;
        _stage.Step();

        Assert.Equal(onTop, Colliders.At(Vector2.Zero));
        Assert.Equal(farther, Colliders.At(Vector2.Zero, mask: 1 << 9));
        Assert.Null(Colliders.At(new Vector2(0.4f, 0.4f)));
        onTop.Enabled = false;
        Assert.Equal(nearer, Colliders.At(Vector2.Zero));
    }

    public void Dispose() => _stage.Dispose();

    static CircleCollider2D Thing(int order, float z)
    {
        var thing = new SceneObject("Thing");
        thing.Node.Position = new Vector3(0, 0, z);
        new SceneObject("Picture", thing.Node).Add<SpriteRenderer>().SortingOrder = order;
        return thing.Add<CircleCollider2D>();
    }
}
