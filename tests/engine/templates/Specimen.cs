namespace Lanternloft.Tests.Engine;

/// <summary>Has a template field of every kind.</summary>
sealed class Specimen : SpecimenBase
{
    [TemplateField] public string Text = "unset";
    [TemplateField] public bool IsOpen;
    [TemplateField] public byte Small;
    [TemplateField] public ulong Mask;
    [TemplateField] public DayOfWeek Day;
    [TemplateField] public FileAccess Access;
    [TemplateField] public Address Address;
    [TemplateField] public Vector3 Place;
    [TemplateField] public Vector2? Size = Vector2.One;
    [TemplateField] public RectF Area;
    [TemplateField] public Color Tint;
    [TemplateField] public Color24 Wall;
    [TemplateField] public HashedKey Key;
    [TemplateField] public int[] Numbers = [];
    [TemplateField] public List<Vector2> Points = [];
    [TemplateField] public ColorGradient Gradient { get; } = new();
    [TemplateField] public KeyedCurve? Curve;
    [TemplateField] public Row[] Rows = [];
    [TemplateField] public Row? Favourite;
    [TemplateField] public Tag? Label;
    [TemplateField] public SceneObject? Object;
    [TemplateField] public Component?[] Parts = [];
    [TemplateField] public IRaycastFilter? Filter;
    [TemplateField] public SpecimenData? Data;

    public int Unmarked;

    public readonly record struct HashedKey(uint Hash)
    {
        public static HashedKey Of(string name) => new(NameHash.Of(name));
    }

    public readonly record struct Tag(string Word, int Count);

    public record Row
    {
        [TemplateField] public int Price { get; init; } = 5;
        [TemplateField] public Node? Target { get; init; }
    }

    public sealed record RareRow : Row
    {
        [TemplateField] public string Title { get; init; } = "";
    }
}

abstract class SpecimenBase : Component
{
    [TemplateField] float _lipHeight = 1;

    public float LipHeight => _lipHeight;
}

sealed class SpecimenData : DataAsset
{
    [TemplateField] public int[] Prices = [];
    [TemplateField] public Template? Effect;

    public int Total { get; private set; }

    protected override void OnLoaded() => Total = Prices.Sum();
}
