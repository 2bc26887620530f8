namespace Lanternloft.UI;

/// <summary>A sprite at a size of its own around the element's pivot. The rectangle only serves layouts and pointers.</summary>
public sealed class UIIcon : UIImageBase
{
    [TemplateField] float _scaleFactor = 100;
    [TemplateField] UIMeshMode _method;
    [TemplateField] UIIconOrigin _origin;

    /// <summary>In percent of the size that the sprite was drawn at.</summary>
    public float ScaleFactor
    {
        get => _scaleFactor;
        set => SetShape(ref _scaleFactor, value);
    }

    public UIMeshMode Method
    {
        get => _method;
        set => SetShape(ref _method, value);
    }

    public UIIconOrigin Origin
    {
        get => _origin;
        set => SetShape(ref _origin, value);
    }

    /// <summary>The box around what it draws, which has nothing to do with its rectangle. None without a sprite.</summary>
    public RectF? DrawnRect()
    {
        if (!Sprite.IsAlive()) return null;

        using var _ = MeshBuilderPool.Rent(out MeshBuilder builder);
        OnPopulateMesh(Sprite, color, builder);
        return builder.Poses.CalculateBoundingRect();
    }

    protected override void OnPopulateMesh(Sprite sprite, Color color, MeshBuilder builder) =>
        UIIconMeshGen.Populate(_method, _origin, sprite, _scaleFactor, color, builder);
}
