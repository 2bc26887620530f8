using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Trials;

/// <summary>Whole frames of the largest board under a mouse that reaches another cell in each, hovering or marking.</summary>
sealed class PointerBenchmark : IBenchmark
{
    const int Row = 5, FirstColumn = 3, Columns = 7;

    public IEnumerable<Figure> Measure()
    {
        using var session = new DrawingSession(new(1920, 1080), fillsPixels: false);
        HeldClock.Init();
        AudioHost.Install();
        var sheet = B.TemplateSync(AddressUtils.Of("KitSheetBoard20"))!.Instantiate(UICanvas.Raise().Content).Get<BoardSheet>()!;
        session.RunFrame();
        MarkerKey(sheet).ProxyClick();

        foreach (float zoom in (float[])[1, 2])
        {
            sheet.Board.Zoom!.Set(zoom, new Vector2(-100));
            foreach (bool paints in (bool[])[false, true])
            {
                string name = $"20 x 20 at zoom {zoom}, the mouse {(paints ? "paints" : "hovers")}";
                double milliseconds = Timing.ProcessorMillisecondsOf(() => Sweep(paints)) / Columns;
                yield return new($"{name}: a frame", milliseconds, "ms", "under 1 ms, without the rasteriser");
                yield return new($"{name}: allocated", Allocations.Of(() => Sweep(paints)), "bytes", "0");
            }
        }

        // Every other stroke begins on a marker, and so erases what the one before has placed.
        void Sweep(bool paints)
        {
            for (int i = 0; i < Columns; i++)
            {
                InputKind kind = paints && i == 0 ? InputKind.MouseDown
                    : paints && i == Columns - 1 ? InputKind.MouseUp
                    : InputKind.MouseMove;
                session.Host.Post(new InputEvent(kind, sheet.Context.BoardInput.ScreenOf(new Coord(FirstColumn + i, Row))));
                session.RunFrame();
            }
        }
    }

    static Clickable MarkerKey(BoardSheet sheet)
    {
        List<Clickable> keys = [];
        sheet.Controls.TouchControl.SceneObject.GetAllDown(keys);
        return keys.Single(key => key.Name == "Marker");
    }
}
