using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>Whoever runs a board, and hears what the player's strokes did to it.</summary>
public interface IBoardPlayListener
{
    /// <summary>Asked anew for each filled cell, since the skin may change during a play.</summary>
    ColorChipset Colors { get; }

    /// <summary>Comes after the lanes that the cell completed.</summary>
    void OnFilled(Coord coord, FillState state);

    void OnLaneCompleted(Lane lane);

    /// <summary>The stroke has come to a wrong cell, and nothing more may come of its gesture.</summary>
    void EndStroke();

    /// <summary>Comes once for all presses of a series on that cell.</summary>
    void OnMistake(Coord coord, FillState strokeMode);

    /// <summary>Ends each stroke that changed a cell.</summary>
    /// <param name="tickCovered">A mistake or a completed lane has a louder answer than the tick.</param>
    void OnStroked(Stroke stroke, byte ticks, bool tickCovered);
}
