namespace Lanternloft.Devtools;

/// <summary>Holds one page at the size of the whole screen, and shrinks it where its own rectangle is smaller.</summary>
public sealed class PageStage : Component, IRaycastFilter
{
    SceneObject? _page;

    /// <summary>A part of the page where pointers pass through to the world.</summary>
    public RectNode? Window { get; set; }

    public bool IsLocationValid(Vector2 screen, Camera? camera) => !Window.IsAlive() || !Window.Contains(screen, camera);

    public void Show(IPages pages, string name)
    {
        _page?.DestroyNow();
        _page = new SceneObject(name, Node, rect: true);
        Fit();
        pages.Show(name, _page.Rect!);
    }

    protected override void OnRectResized() => Fit();

    void Fit()
    {
        if (_page?.Rect is not { } page) return;

        Vector2 room = Rect!.LocalRect.Size, needed = RefRes.SizeF;
        float scale = Math.Clamp(MathF.Min(room.X / needed.X, room.Y / needed.Y), 0.01f, 1);
        page.LocalScale = new Vector3(scale);
        page.SizeDelta = room / scale;
    }
}
