using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The playfield: turns presses and drags into strokes, has the rules judge them, and shows what came of it.</summary>
sealed class FirstBoardField : Component, IUIPointerDown, IUIDrag, IUIPointerUp
{
    // A click that slips less than this is no stroke yet, even where it slips into the next cell.
    const float SlipInCells = 0.35f;

    [TemplateField] FirstBoardPaper _paper = null!;
    [TemplateField] FirstBoardCells _cells = null!;
    [TemplateField] FirstBoardClues _clues = null!;
    [TemplateField] FirstBoardTools _tools = null!;

    FirstBoardPlay? _play;
    Drag? _drag;

    public event Action? Mistaken;

    /// <summary>A stroke is over: the pointer let go, or the stroke met a mistake or finished the picture.</summary>
    public event Action? StrokeEnded;

    public FirstBoardLayout Layout { get; private set; }

    int Size => _play!.Model.LevelData.Size;

    public void Show(FirstBoardPlay play)
    {
        EndStroke();
        (_play, Layout) = (play, new(play.Model.LevelData));
        _paper.Show(play.Model, Layout);
        _cells.Show(play.Model, Layout);
        _clues.Show(play.Model, Layout);
    }

    void IUIPointerDown.OnPointerDown(UIPointerData pointer)
    {
        if (_drag is not null || PlayableAt(pointer.position) is not { } pressed) return;

        FillState tool = _tools.Tool;
        Coord from = tool.IsMarker() ? pressed.Cell : TapAssist.Resolve(_play!.Model, tool, pressed);

        // Whether a stroke sets markers or takes them away is decided by its first cell.
        if (tool.IsMarker() && _play!.Model.BoardModel[from].IsMarker()) tool = FillState.Blank;

        pointer.useDragThreshold = false;
        _drag = new(pointer.pointerId, tool, from, pressed, Axis: null);
        Draw(new(from));
    }

    void IUIDrag.OnDrag(UIPointerData pointer)
    {
        if (_drag is not { } drag || drag.PointerId != pointer.pointerId) return;
        if (!pointer.ResolveLPos(Rect!, out Vector2 local)) return;

        Vector2 at = Layout.ToCells(local);
        Vector2 moved = Vector2.Abs(at - drag.Press.Cell.VF - drag.Press.InCell);
        var cell = new Coord(Math.Clamp((int)at.X, 0, Size - 1), Math.Clamp((int)at.Y, 0, Size - 1));
        if (drag.Axis is null && (cell == drag.Press.Cell || moved.Length() < SlipInCells)) return;

        // A stroke keeps to the row or the column in which it set out, however the hand wanders.
        Axis axis = drag.Axis ?? (moved.X >= moved.Y ? Axis.X : Axis.Y);
        _drag = drag with { Axis = axis };

        var (dx, dy) = cell - drag.From;
        Draw(axis == Axis.X
            ? new(drag.From, dx < 0 ? LaneDirection.Left : LaneDirection.Right, Math.Abs(dx) + 1)
            : new(drag.From, dy < 0 ? LaneDirection.Down : LaneDirection.Up, Math.Abs(dy) + 1));
    }

    void IUIPointerUp.OnPointerUp(UIPointerData pointer)
    {
        if (_drag?.PointerId == pointer.pointerId) EndStroke();
    }

    protected override void OnUpdate()
    {
        if (_drag is null) _paper.Pointed = RawInput.Mouse.IsPresent ? PlayableAt(RawInput.Mouse.Position)?.Cell : null;
    }

    protected override void OnAppPause(bool isPaused) => EndStroke();

    BoardPress? PlayableAt(Vector2 screen)
    {
        if (_play is null || _play.Model.CheckLevelCompleted()) return null;
        if (!Rect!.TryToLocal(screen, _paper.canvas?.Camera, out Vector2 local)) return null;

        Vector2 at = Layout.ToCells(local);
        var cell = new Coord((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        float cellPoints = Layout.CellSide * _paper.canvas!.ScaleFactor * GameWindow.PointsPerInch / GameWindow.Dpi;
        bool isPrecise = RawInput.Touches is not [{ IsPen: false }, ..];
        return cell.IsInSize(Size) ? new(cell, at - cell.VF, cellPoints, isPrecise) : null;
    }

    void Draw(Stroke stroke)
    {
        _paper.Pointed = stroke[stroke.Length - 1];
        var steps = _play!.Rules.Stroke(_drag!.Value.Tool, stroke);
        while (steps.Next(out StrokeStep step))
        {
            if (step.Kind == StrokeStepKind.Mistake)
            {
                _play.Mode.Charge((float)Clocks.Now);
                _cells.ShowMistake(step.Coord);
                Mistaken?.Invoke();
                EndStroke();
                return;
            }

            _cells.ShowMarked(step, step.Kind == StrokeStepKind.Filled ? _play.Rules.Outcome.CrossedOut : null);
            _paper.SetVerticesDirty();
            _clues.SetVerticesDirty();
        }
        if (_play.Model.CheckLevelCompleted()) EndStroke();
    }

    void EndStroke()
    {
        if (_drag is null) return;
        _drag = null;
        StrokeEnded?.Invoke();
    }

    /// <param name="From">Where the stroke begins: the pressed cell, or the neighbour that a blunt tap meant.</param>
    readonly record struct Drag(PointerId PointerId, FillState Tool, Coord From, BoardPress Press, Axis? Axis);
}
