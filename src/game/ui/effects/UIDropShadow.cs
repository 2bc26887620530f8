namespace Lanternloft.UI;

public enum ShadowStyle : byte { Shadow = 1, Outline8 = 3 }

/// <summary>Lays shifted copies of a graphic behind it: one for a shadow, eight for an outline.</summary>
public sealed class UIDropShadow : UIMeshEffect
{
    static readonly Vector2[] _directions =
        [new(1, 1), new(1, -1), new(-1, 1), new(-1, -1), new(1, 0), new(0, 1), new(-1, 0), new(0, -1)];

    [TemplateField] ShadowStyle _style = ShadowStyle.Shadow;
    [TemplateField] Vector2 _effectDistance = new(1, -1);
    [TemplateField] Color _effectColor = new(0, 0, 0, 0.5f);

    public Color effectColor
    {
        get => _effectColor;
        set => SetShape(ref _effectColor, value);
    }

    public override void ModifyMesh(MeshBuilder builder)
    {
        int count = builder.Poses.Count, copies = _style == ShadowStyle.Outline8 ? _directions.Length : 1;
        MeshBuilder.RequireAddressable(count * (copies + 1));

        builder.UVs.Resize_Repeat(copies + 1);
        builder.Indices.Resize_CopiesBehind(copies, count);
        Span<Vector3> places = builder.Poses.Resize_Repeat(copies + 1);
        Span<Color32> colors = builder.Colors.Resize_Repeat(copies + 1);

        Color32 shade = _effectColor;
        for (int i = count; i < places.Length; i++)
        {
            places[i] += new Vector3(_effectDistance * _directions[i / count - 1], 0);

            // The clear rim of a soft edge stays clear, or the copies would be jagged.
            colors[i] = colors[i].A == 0 ? shade with { A = 0 } : shade;
        }
    }
}
