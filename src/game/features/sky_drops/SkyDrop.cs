using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>One of the <see cref="SkyDrops"/>: a picture cut out like a sticker. It is active while it falls.</summary>
public sealed class SkyDrop : Component
{
    const float StandardSize = 132, StuffUnit = 100, OutlineRadius = 10, FrameWidth = 10;
    const int OutlineSubMesh = 1;

    [TemplateField] UIMeshRuntimeGraphic _outline = null!;
    [TemplateField] UIIcon _icon = null!;
    [TemplateField] UIRoundedRect _pictureFrame = null!;
    [TemplateField] UIRuntimeTextureImage _picture = null!;
    [TemplateField] BoxStuffThumbnail _boxStuff = null!;
    [TemplateField] CatThumbGraphic _catThumb = null!;

    TweenTrackers _tweens;
    UIGraphic _shown = null!;
    IAssetOp<Mesh>? _bakedOutline;
    int _showToken;

    /// <summary>The longer side of the picture.</summary>
    public float Size { get; set; }

    public void Show(Sprite sprite)
    {
        Vector2 size = sprite.SizeInUnits();
        _icon.Sprite = sprite;
        _icon.ScaleFactor = StandardSize / MathF.Max(size.X, size.Y);
        ShowOnly(_icon, StandardSize);
    }

    public void Show(Texture texture)
    {
        Vector2 size = new Vector2(texture.Width, texture.Height) * StandardSize / Math.Max(texture.Width, texture.Height);
        _picture.Texture = texture;
        _picture.Rect!.SizeDelta = size;
        _pictureFrame.Rect!.SizeDelta = size + new Vector2(2 * FrameWidth);
        ShowOnly(_picture, StandardSize);
    }

    public void Show(CatType cat)
    {
        _catThumb.Fill(cat);
        _catThumb.Rect!.SizeDelta = new(StandardSize);
        ShowOnly(_catThumb, StandardSize);
    }

    /// <summary>Furniture keeps its own size, so that a sofa is larger than a cup.</summary>
    public void Show(BoxStuffKey stuff)
    {
        BoxDef box = BoxDefCache.Get(stuff.CatType) ?? throw new InvalidDataException($"The room of {stuff} is missing.");
        Vector2 size = box[stuff].Bounds.Size * StuffUnit;
        _boxStuff.FillContent(stuff);
        _boxStuff.Node.SetScale(StuffUnit / box[stuff].ThumbnailScale);
        ShowOnly(_boxStuff, MathF.Max(size.X, size.Y), B.Mesh(CatAssetLocator.OutlineMesh(stuff)));
    }

    /// <param name="spin">The degrees that it turns on the way.</param>
    public void Drift(Vector2 from, float toY, float duration, float angle, float spin)
    {
        Node.LocalPosition = new(from, 0);
        Node.SetRot(angle);
        SceneObject.SetActive(true);
        Outline();

        _tweens += Node.TweenLocalMoveY(toY, duration).SetEase(Ease.Linear).OnComplete_DeactivateTargetHost();
        _tweens += Node.TweenRotateZ(spin, duration).SetRelative().SetEase(Ease.Linear);
    }

    protected override void OnDisable() => _tweens.KillAll();

    void ShowOnly(UIGraphic shown, float size, IAssetOp<Mesh>? bakedOutline = null)
    {
        (_shown, Size, _bakedOutline) = (shown, size, bakedOutline);
        _showToken++;
        foreach (UIGraphic graphic in (ReadOnlySpan<UIGraphic>)[_icon, _picture, _boxStuff, _catThumb])
            graphic.SceneObject.SetActive(graphic == shown);
        _pictureFrame.SceneObject.SetActive(shown == _picture);
    }

    void Outline()
    {
        bool isTraced = _shown != _picture && _bakedOutline is null;
        _outline.SceneObject.SetActive(isTraced);
        _outline.Node.LocalScale = _shown.Node.LocalScale;
        if (isTraced)
        {
            float radius = Size * OutlineRadius / StandardSize / _shown.Node.LocalScale.X;
            _outline.SetOutlineOf(_shown, radius, cutByTexture: true);
        }

        _bakedOutline?.AddOnComplete(OutlineBaked, _showToken);
    }

    void OutlineBaked(Mesh? mesh, int showToken)
    {
        if (mesh is null || !this.IsAlive() || showToken != _showToken) return;

        Matrix4x4 placement = _boxStuff.Placement * _boxStuff.Node.LocalToWorld * _outline.Node.WorldToLocal;
        _outline.SetOutlineBaked(mesh, OutlineSubMesh, placement, MaterialCatalog.UIInteriorOutline);
        _outline.SceneObject.SetActive(true);
    }
}
