using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Hands an image a texture that is painted by code.</summary>
public sealed class RuntimeTextureSample : Component
{
    static readonly string[] _heart = [".......", ".##.##.", "#######", "#######", ".#####.", "..###..", "...#..."];

    [TemplateField] UIRuntimeTextureImage _image = null!;
    [TemplateField] Color _ink = Color.White;

    protected override void OnAwake()
    {
        Color32[] pixels = [.. _heart.Reverse().SelectMany(row => row).Select(cell => _ink with { A = cell == '#' ? 1 : 0 })];
        _image.Texture = new Texture(_heart[0].Length, _heart.Length) { Filter = TextureFilter.Point };
        pixels.CopyTo(_image.Texture.Pixels);
        _image.Texture.Upload();
    }

    protected override void OnDestroy() => _image.Texture?.DestroyNow();
}

/// <summary>Has a graphic show the outline of another.</summary>
public sealed class OutlineSample : Component
{
    [TemplateField] UIMeshRuntimeGraphic _outline = null!;
    [TemplateField] UIGraphic _source = null!;
    [TemplateField] Color _color = Color.White;
    [TemplateField] float _radius = 6;

    protected override void OnStart()
    {
        _outline.SetOutlineOf(_source, _radius, cutByTexture: true);
        _outline.SetRendererColor(_color);
    }
}
