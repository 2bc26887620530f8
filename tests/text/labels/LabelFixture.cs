using System.Reflection;
using Lanternloft.Text;

namespace Lanternloft.Tests.Text;

/// <summary>A stage on which labels are set up in code, and which is in English again afterwards.</summary>
[Collection(typeof(SharedState))]
public abstract class LabelFixture : IDisposable
{
    private protected UIStage Stage { get; } = new();

    public void Dispose()
    {
        Speak(Lang.English);
        Stage.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static void Speak(Lang lang)
    {
        LangProvider.UseUnstored(lang);
        LangPack.ClearCache(lang);
    }

    /// <summary>Sets template fields, which are named as the properties of an anonymous object.</summary>
    protected static T Set<T>(T component, object fields) where T : Component
    {
        foreach (PropertyInfo field in fields.GetType().GetProperties())
            FieldShape.Of(component.GetType()).Find(field.Name)!.Set(component, field.GetValue(fields));
        return component;
    }

    protected static int QuadCount(LText label) => label.Renderer.Mesh.VertexCount / 4;

    protected static RectF Quad(LText label, int quad) => RectF.Between(
        label.Renderer.Mesh.PositionOf(4 * quad).AsVector2(), label.Renderer.Mesh.PositionOf(4 * quad + 3).AsVector2());

    protected LText Label(float width, float height, object? fields = null) =>
        Set(Stage.Add<LText>(width, height), fields ?? new { });
}
