using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>A control for which pointers on the board move a cursor.</summary>
public interface IBoardPointListener
{
    void OnPoint(Coord cell);

    /// <summary>A clue strip was tapped.</summary>
    void OnLane(Lane lane);

    /// <inheritdoc cref="ITouchControlEventListener.OnHold"/>
    void OnHold(Coord? cell, bool presses);
}
