using System.Globalization;
using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>
/// Each XML file under <c>materials</c> lists materials: a name, a shader, keywords, and as further attributes the shader's
/// properties, each one to four numbers, a colour or the name of a texture.
/// </summary>
sealed class MaterialStep : IBakeStep
{
    public IEnumerable<BakeJob> Plan(SourceTree sources) =>
        sources.Find("materials", ".xml").Select(file => new BakeJob(file, Bake));

    static void Bake(BakeContext context)
    {
        foreach (XElement element in context.ReadXml(context.Source).Elements())
            context.Try(() => context.Add(Read(context, element), place: SourcePlace.Of(element)));
    }

    static Material Read(BakeContext context, XElement element)
    {
        XAttribute shader = element.Required("shader");
        if (!Shader.StockNames.Contains(shader.Value)) throw shader.Unknown("shader", shader.Value, Shader.StockNames);

        var material = new Material(Shader.Get(shader.Value)) { Name = element.Required("name").Value };
        foreach (string keyword in PlainText.Words(element.Attribute("keywords")?.Value ?? ""))
            material.SetKeyword(keyword, on: true);

        foreach (XAttribute property in element.Attributes())
        {
            if (property.Name.LocalName is "name" or "shader" or "keywords") continue;

            var prop = ShaderProp.Of(property.Name.LocalName);
            if (!material.Shader.Has(prop)) throw property.Unknown("property", prop.Name, material.Shader.PropertyNames);
            material.Set(prop, ValueOf(context, property));
        }
        return material;
    }

    static ShaderValue ValueOf(BakeContext context, XAttribute property)
    {
        if (NumbersOf(property.Value) is { } numbers) return numbers;
        if (context.Colors.TryParse(property.Value, out Color32 color)) return color;

        // Only the name of a texture is stored.
        context.Expect(SourcePlace.Of(property), typeof(Texture), property.Value);
        return new Texture(1, 1) { Name = property.Value };
    }

    static Vector4? NumbersOf(string text)
    {
        string[] words = PlainText.Words(text);
        float[] numbers = new float[4];
        if (words.Length > numbers.Length) return null;

        for (int i = 0; i < words.Length; i++)
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) return null;
        return new(numbers);
    }
}
