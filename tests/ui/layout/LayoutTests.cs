using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

/// <summary>Places are written "from..to", counted from the middle of the layout.</summary>
[Collection(typeof(SharedState))]
public sealed class LayoutTests : IDisposable
{
    readonly Workbench _bench = new();

    public void Dispose() => _bench.Dispose();

    [Theory]
    [InlineData(400, "", "-80..20 30..80")]
    [InlineData(400, "reverse='true'", "-20..80 -80..-30")]
    [InlineData(400, "align='Left' padding='20 0'", "-180..-80 -70..-20")]
    [InlineData(400, "align='Right'", "40..140 150..200")]
    [InlineData(140, "closeToFit='true'", "-75..25 25..75")]
    [InlineData(400, "leadWeight='0'", "-130..-30 -20..30")]
    [InlineData(200, "leadWeight='0' shiftWithinRect='true'", "-100..0 10..60")]
    [InlineData(0, "controlSelfSize='true' minWidth='200' align='Left'", "-100..0 10..60")]
    public void A_row_lines_up_its_children(int width, string fields, string places) =>
        Assert.Equal(places, Places(Lay(width, 0, $"<LayoutCenterH spacing='10' {fields}/>{Wide(100)}{Wide(50)}"), Axis.X));

    [Fact]
    public void A_column_has_its_first_child_on_top_and_passes_over_those_without_a_say()
    {
        RectNode column = Lay(0, 0, $"""
            <LayoutCenterV spacing='10' controlSelfSize='true'/>{High(30)}<rect pos='0 99'/>
            <rect><PreferredHeight value='7'/><UILayoutIgnore/></rect>{High(20)}
            """);
        Assert.Equal(("0..30 99..99 0..0 -30..-10", 60), (Places(column, Axis.Y), column.LocalRect.Height));

        column[0].SceneObject.SetActive(false);
        Canvas.UpdateAll();
        Assert.Equal(20, column.LocalRect.Height);
    }

    [Theory]
    [InlineData("", 300, "-370..270")]
    [InlineData("centerMiddle='true'", 300, "-270..270")]
    [InlineData("centerMiddle='true'", 600, "-330..270")]
    [InlineData("centerMiddle='true'", 900, "-370..270")]
    [InlineData("centerMiddle='true' sideWeight='Heavy'", 300, "-370..270")]
    [InlineData("controlSelfSize='true' minWidth='1000'", 300, "-370..270")]
    public void The_middle_fills_the_room_between_the_sides(string fields, int preferred, string middle)
    {
        RectNode bar = Lay(1000, 0, $"""
            <LayoutSideFillH left='L' middle='M' right='R' padding='20 20' spacing='10' {fields}/>
            {Wide(100, "L")}{Wide(preferred, "M")}{Wide(200, "R")}
            """);

        Assert.Equal($"-480..-380 {middle} 280..480", Places(bar, Axis.X));
        var room = bar.SceneObject.Get<ILayoutRoomH>()!;
        Assert.Equal((null, fields.Contains("Self") ? null : 640), (room.RoomFor(bar[0].Rect!), room.RoomFor(bar[1].Rect!)));
    }

    [Fact]
    public void The_fill_takes_what_the_top_leaves_also_after_a_resize()
    {
        RectNode page = Lay(
            0, 400, $"<LayoutTopFillV top='T' fill='F' padding='10 30' spacing='5'/>{High(50, "T")}{High(1, "F")}");
        Assert.Equal("140..190 -170..135", Places(page, Axis.Y));

        page.SizeDelta = new(0, 60);
        Canvas.UpdateAll();
        Assert.Equal("-30..20 -35..-35", Places(page, Axis.Y));
    }

    [Theory]
    [InlineData("", "-500..-300 -266..100 134..500", "-75..75 -75..75 -75..75")]
    [InlineData("arrangement='Stack' height='Large'", "-500..500 -500..500 -500..500", "130..322 -96..96 -322..-130")]
    public void Buttons_share_a_row_or_stand_in_a_stack(string fields, string across, string up)
    {
        RectNode combo = Lay(1000, 0, $"<ButtonComboLayout {fields}/>{Wide(200)}<rect/><rect pivot='1 1'/>");

        Assert.Equal((across, up), (Places(combo, Axis.X), Places(combo, Axis.Y)));
    }

    [Fact]
    public void A_layout_that_another_resizes_from_afar_follows_in_the_same_frame()
    {
        RectNode row = Lay(0, 0, """
            <LayoutCenterH/>
            <rect><PreferredWidth value='100'/><rect inset='0'><ButtonComboLayout/><rect/></rect></rect>
            """);

        row[0].SceneObject.Get<PreferredWidth>()!.Value = 300;
        Canvas.UpdateAll();

        Assert.Equal(300, row[0][0][0].Rect!.LocalRect.Width);
    }

    [Fact]
    public void Padding_wraps_content_that_is_itself_a_layout()
    {
        RectNode tag = Lay(0, 0, $"""
            <ContentPadding content='C' horizontalPadding='20 40' verticalPadding='10 30'/>
            <rect name='C' pivot='0 1'><LayoutCenterH/><PreferredHeight value='100'/>{Wide(120)}{Wide(180)}</rect>
            """);

        Assert.Equal((new(360, 140), "-160..140", "-40..60"), (tag.LocalRect.Size, Places(tag, Axis.X), Places(tag, Axis.Y)));
    }

    [Fact]
    public void A_table_fits_its_widest_cells_and_complains_of_an_odd_one()
    {
        using var log = new LogCapture();

        RectNode table = Lay(0, 0, $"""
            <ColumnFitLayout colSpacing='20' rowSpacing='10' col0Align='Left' col1Align='Right'/>
            {Wide(100)}{Wide(30)}{Wide(60)}<rect size='80 20'/><rect/>
            """);

        Assert.Equal("-100..0 70..100 -100..-40 20..100 0..0", Places(table, Axis.X));
        Assert.Equal("5..5 5..5 -55..-55 -40..-20 0..0", Places(table, Axis.Y));
        Assert.Contains("Odd cell count 5", log.Messages[0]);
    }

    [Theory]
    [InlineData(400, null, 1, 0)]
    [InlineData(400, 400f, 1, 200)]
    [InlineData(400, 900f, 1, 300)]
    [InlineData(1250, 400f, 0.8f, 0)]
    public void A_column_rests_in_its_band_and_shrinks_to_fit(int height, float? top, float scale, float y)
    {
        RectNode column = Lay(0, 0, $"<FitInBandV/><LayoutCenterV/>{High(height)}");

        if (top is not null) column.SceneObject.Get<FitInBandV>()!.RestTopAt(top.Value);
        Canvas.UpdateAll();

        Assert.Equal((scale, y), (column.LocalScale.Y, column.AnchoredPosition.Y));
    }

    [Fact]
    public void A_wrapped_text_widens_and_so_shrinks_less()
    {
        RectNode column = Lay(0, 0, "<LayoutCenterV/><FitInBandV wrapped='Text' wrapWidth='500'/><rect name='Text'/>");
        var band = column.SceneObject.Get<FitInBandV>()!;

        column[0].SceneObject.Add<Paragraph>();
        Canvas.UpdateAll();

        Assert.False(band.FitsUnshrunk());
        Assert.Equal(0.5, band.FitScale, tolerance: 0.005);
        Assert.Equal(500, column[0].Rect!.LocalRect.Width / band.WidthFactor(column[0].Rect!), tolerance: 0.01);
    }

    [Theory]
    [InlineData(960, 0.5f)]
    [InlineData(2000, 1)]
    [InlineData(0, 1)]
    public void A_low_rectangle_is_scaled_down_and_a_high_one_never_up(int height, float scale)
    {
        RectNode page = Lay(0, 1600, "<ScaleToFitV/>");

        page.SizeDelta = new(0, height);

        Assert.Equal(new Vector3(scale, scale, 1), page.LocalScale);
    }

    static string Wide(int width, string name = "") =>
        $"<rect name='{name}' pivot='0.2 0'><PreferredWidth value='{width}'/></rect>";

    static string High(int height, string name = "") =>
        $"<rect name='{name}' pivot='0 1'><PreferredHeight value='{height}'/></rect>";

    static string Places(RectNode layout, Axis axis) => string.Join(' ', Enumerable.Range(0, layout.ChildCount).Select(i =>
    {
        Box3 box = layout[i].Rect!.BoundsIn(layout);
        return $"{(int)MathF.Round(box.Min.GetComp(axis))}..{(int)MathF.Round(box.Max.GetComp(axis))}";
    }));

    RectNode Lay(int width, int height, string inside)
    {
        RectNode layout = _bench.Spawn($"<rect size='{width} {height}'>{inside}</rect>").Rect!;
        Canvas.UpdateAll();
        return layout;
    }

    /// <summary>Covers the same area at any width, as a long text does.</summary>
    sealed class Paragraph : LayoutComponent, ILayoutElementV
    {
        public float preferredHeight => 500 * 4000 / Rect!.LocalRect.Width;
    }
}
