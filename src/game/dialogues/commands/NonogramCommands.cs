using Lanternloft.Dialogues;
using Lanternloft.GameRules;

// TODO: have the puzzle tutorial's executor run these once it exists.
namespace Lanternloft.Cmd;

/// <summary>Tags effects on the board, so that a <see cref="NonogramStopFx"/> can end just those.</summary>
public enum NonogramFxToken : byte { }

/// <summary>Lets the player fill nothing but the lane, and waits until that is done.</summary>
public sealed record NonogramUntilLaneComplete(Lane Lane) : ScenarioCommand;

/// <param name="Indexes">Positions along the lane.</param>
public sealed record NonogramUntilCellsComplete(Lane Lane, params byte[] Indexes) : ScenarioCommand;

public sealed record NonogramXPulseStart : ScenarioCommand;

public sealed record NonogramXPulseEnd : ScenarioCommand;

public sealed record NonogramClueBlinkStart(NonogramFxToken? Token = null) : ScenarioCommand;

public sealed record NonogramLaneHighlight(Lane Lane, NonogramFxToken? Token = null) : ScenarioCommand;

public sealed record NonogramLaneArrow(Lane Lane, NonogramFxToken? Token = null) : ScenarioCommand;

/// <param name="Reverse">Draws the outline from the block's far end.</param>
public sealed record NonogramBlockHighlight(
    Lane Lane, LaneSpan Block, bool Reverse, int ColorIndex, NonogramFxToken? Token = null)
    : ScenarioCommand;

public sealed record NonogramCellHighlight(Coord Coord, NonogramFxToken? Token = null) : ScenarioCommand;

public sealed record NonogramTouchGuide(Lane Lane, int FromIndex, int ToIndex, NonogramFxToken? Token = null) : ScenarioCommand;

public sealed record NonogramStopFx(NonogramFxToken? Token) : ScenarioCommand
{
    public static readonly NonogramStopFx All = new(Token: null);
}
