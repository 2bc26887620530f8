using System.Reflection;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

/// <summary>A stage whose pixels are four canvas units wide, and ways to put things on it and to look at them.</summary>
public abstract class GraphicFixture : IDisposable
{
    protected static readonly Color32 Black = new(0, 0, 0), White = Color32.White, Red = new(255, 0, 0);

    private protected UIStage Stage { get; } = new(270, 480);

    private protected LogCapture Log { get; } = new();

    public void Dispose()
    {
        Stage.Dispose();
        Log.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Sets a field as a template would.</summary>
    protected static T With<T, TValue>(T component, string field, TValue value) where T : Component
    {
        const BindingFlags Own = BindingFlags.NonPublic | BindingFlags.Instance;
        (typeof(T).GetField($"_{field}", Own) ?? typeof(T).BaseType!.GetField($"_{field}", Own))!.SetValue(component, value);
        return component;
    }

    protected static void AssertNear(Color32 expected, Color32 actual) => Engine.Easel.AssertNear(expected, actual);

    protected UISolid Solid(float side, Color32 color, Component? parent = null)
    {
        var solid = Stage.Add<UISolid>(side, side, parent?.Node);
        solid.color = color;
        return solid;
    }

    protected UISpriteImage Image(float side, Color32 texel, Component? parent = null, string textureName = "")
    {
        var image = Stage.Add<UISpriteImage>(side, side, parent?.Node);
        Texture texture = Engine.Easel.Picture(1, texel);
        texture.Name = textureName;
        image.Sprite = new Sprite(texture);
        return image;
    }

    /// <summary>The colour at a point, in canvas units from the middle.</summary>
    protected Color32 At(float x, float y) => Stage.Look()[new Vector2(135 + x / 4, 240 + y / 4)];

    /// <summary>How many square units are red or white.</summary>
    protected float InkedArea() => Stage.Look().Pixels.Sum(pixel => pixel.R) / 255f * 16;

    protected int SoftPixels() => Stage.Look().Pixels.Count(pixel => pixel.R is > 10 and < 245);

    protected int RebuildsOf(Action change)
    {
        Stage.Step();
        Stage.Step();
        int before = UIRebuildQueue.RebuildCount;
        change();
        Stage.Step();
        return UIRebuildQueue.RebuildCount - before;
    }
}
