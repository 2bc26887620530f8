using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>The input state of one play: the controls write it, and the board shows it.</summary>
public sealed class PlayInput
{
    readonly NonogramOptionLocks _locks;

    public PlayInput(NonogramOptions options, NonogramOptionLocks locks, NonogramControlType controlType)
    {
        _locks = locks;
        ControlType = new(controlType);
        Take(options);
    }

    public bool TouchDragConfirms { get; private set; }
    public bool PinchZoom { get; private set; }

    /// <summary>The mark that the touch control draws.</summary>
    public ReactiveEnum<FillState> StrokeMode { get; } = new(FillState.O);

    public ReactiveEnum<bool> ModeTint { get; } = new(false);
    public ReactiveEnum<bool> Markers { get; } = new(false);
    public ReactiveEnum<NonogramControlType> ControlType { get; }
    public ReactiveEnum<CrossCursor> CrossCursor { get; } = new(default);
    public ReactiveEnum<float> PenHeight { get; } = new(0);
    public ReactiveEnum<TouchDrag> TouchDrag { get; } = new(default);

    /// <summary>Applies the player's options as far as the locks allow, also in the middle of a play.</summary>
    public void Take(NonogramOptions options)
    {
        TouchDragConfirms = options.TouchDragConfirms;
        ModeTint.Value = options.ModeTint;
        Markers.Value = _locks.MarkersOn || options.Markers;
        PinchZoom = _locks.PinchOn || (!_locks.PinchOff && options.PinchZoom);
    }
}

/// <summary>The cell that the board shows as pointed at.</summary>
/// <param name="CellOnly">For a pen or a mouse: no lines run through the cell.</param>
/// <param name="Held">It shows a press that still waits for a second finger.</param>
public readonly record struct CrossCursor(Coord? At, bool Painting, bool CellOnly = false, bool Held = false)
{
    public static CrossCursor Hidden => default;

    public static CrossCursor PenAt(Coord at) => new(at, Painting: false, CellOnly: true);

    public static CrossCursor PenOn(Coord at) => new(at, Painting: true, CellOnly: true);
}

/// <summary>What the board shows of a gesture that has painted nothing yet: a previewed stroke, or a waiting press.</summary>
public readonly record struct TouchDrag(Stroke? Span, Coord? Held, FillState Mark)
{
    public static TouchDrag None => default;

    public static TouchDrag Holding(Coord cell, FillState mark) => new(Span: null, cell, mark);
}
