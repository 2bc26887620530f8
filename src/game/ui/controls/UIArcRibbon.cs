namespace Lanternloft.UI;

/// <summary>
/// A title ribbon of any width. The rectangle is the middle of its band; ends and tails hang down and out from it.
/// </summary>
public sealed class UIArcRibbon : UIGraphic
{
    const float Lip = 8;
    const float Corner = 15;
    const float Tuck = 46;
    const float Notch = 30;

    [TemplateField] RibbonColorSetSO? _colorSet;

    /// <summary>How far the band's ends hang below its middle; 0 makes it straight.</summary>
    [TemplateField] float _sag = 24;

    /// <summary>How far the tails reach out beyond the band.</summary>
    [TemplateField] float _tail = 66;

    [TemplateField] UIGraphic? _label;

    RibbonColorSet? _overriddenColorSet;

    /// <summary>Colours that code sets, such as those of a skin, in place of the authored ones.</summary>
    public RibbonColorSet? OverriddenColorSet
    {
        get => _overriddenColorSet;
        set => SetShape(ref _overriddenColorSet, value);
    }

    RibbonColorSet? Colors => _overriddenColorSet ?? _colorSet?.Colors;

    public override void SetVerticesDirty()
    {
        base.SetVerticesDirty();
        if (Colors is { } colors) _label?.color = colors.Text;
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        if (Colors is not { } colors || Area.Width <= 2 * Tuck) return;

        AddTail(builder, Area.X, inwards: 1, colors.Wing * color, colors.Shade * color);
        AddTail(builder, Area.XMax, inwards: -1, colors.Wing * color, colors.Shade * color);
        builder.AddShape(Band(builder, Area.YMax - Lip / 2, Area.Y), colors.Wing * color);
        builder.AddShape(Band(builder, Area.YMax, Area.Y + Lip), colors.Center * color);
    }

    void AddTail(MeshBuilder builder, float end, float inwards, Color wing, Color fold)
    {
        float height = Area.Height;
        ReadOnlySpan<Vector2> corners =
            [At(Tuck, 14), At(-_tail, 32), At(Notch - _tail, height / 2 + 30), At(-_tail, height + 30), At(Tuck, height + 12)];
        Outline tail = Outline.Begin(builder).LineTo(corners[0]);
        for (int i = 1; i < 4; i++) tail.Corner(corners[i - 1], corners[i], corners[i + 1], reach: 9);
        builder.AddShape(tail.LineTo(corners[4]), wing);
        builder.AddShape(Outline.Begin(builder).LineTo(At(2, height - 9)).LineTo(At(Tuck, height - 14)).LineTo(corners[4]), fold);

        Vector2 At(float along, float down) => new(end + inwards * along, Area.YMax - _sag - down);
    }

    Outline Band(MeshBuilder builder, float top, float bottom)
    {
        // The arc's height where the round corners begin, and the control point that lifts it to its full height.
        float share = 1 - 2 * Corner / Area.Width;
        float shoulder = _sag * share * share;
        (float left, float middle, float right) = (Area.X, Area.Center.X, Area.XMax);

        return Outline.Begin(builder)
            .LineTo(new(left, top - _sag - Corner))
            .CurveTo(new(left, top - _sag), new(left + Corner, top - shoulder))
            .CurveTo(new(middle, top + shoulder), new(right - Corner, top - shoulder))
            .CurveTo(new(right, top - _sag), new(right, top - _sag - Corner))
            .LineTo(new(right, bottom - _sag + Corner))
            .CurveTo(new(right, bottom - _sag), new(right - Corner, bottom - shoulder))
            .CurveTo(new(middle, bottom + shoulder), new(left + Corner, bottom - shoulder))
            .CurveTo(new(left, bottom - _sag), new(left, bottom - _sag + Corner));
    }
}
