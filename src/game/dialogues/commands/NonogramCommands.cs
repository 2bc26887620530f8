using Lanternloft.Dialogues;
using Lanternloft.GameRules;

namespace Lanternloft.Cmd;

/// <summary>A command to the board, which only the puzzle screen can carry out.</summary>
public abstract record NonogramCommand : ScenarioCommand;

/// <summary>Tags effects on the board, so that a <see cref="NonogramStopFx"/> can end just those.</summary>
public enum NonogramFxToken : byte { }

/// <summary>Lets the player fill what the scene is going to wait for, also while its lines are being typed.</summary>
public sealed record NonogramOpenEarly(NonogramCommand Until) : NonogramCommand;

/// <summary>Lets the player fill nothing but the lane, and waits until that is done.</summary>
public sealed record NonogramUntilLaneComplete(Lane Lane) : NonogramCommand;

/// <param name="Indexes">Positions along the lane.</param>
public sealed record NonogramUntilCellsComplete(Lane Lane, params byte[] Indexes) : NonogramCommand;

public sealed record NonogramXPulseStart : NonogramCommand;

public sealed record NonogramXPulseEnd : NonogramCommand;

public sealed record NonogramClueBlinkStart(NonogramFxToken? Token = null) : NonogramCommand;

public sealed record NonogramLaneHighlight(Lane Lane, NonogramFxToken? Token = null) : NonogramCommand;

public sealed record NonogramLaneArrow(Lane Lane, NonogramFxToken? Token = null) : NonogramCommand;

/// <param name="Reverse">Draws the outline from the block's far end.</param>
public sealed record NonogramBlockHighlight(
    Lane Lane, LaneSpan Block, bool Reverse, int ColorIndex, NonogramFxToken? Token = null)
    : NonogramCommand;

public sealed record NonogramCellHighlight(Coord Coord, NonogramFxToken? Token = null) : NonogramCommand;

public sealed record NonogramTouchGuide(Lane Lane, int FromIndex, int ToIndex, NonogramFxToken? Token = null) : NonogramCommand;

public sealed record NonogramStopFx(NonogramFxToken? Token) : NonogramCommand
{
    public static readonly NonogramStopFx All = new(Token: null);
}
