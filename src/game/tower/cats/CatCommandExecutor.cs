using Lanternloft.Cmd;
using Lanternloft.Content;
using Lanternloft.Dialogues;

namespace Lanternloft.Tower;

/// <summary>Seats the tower's cats for a scene.</summary>
public sealed class CatCommandExecutor(TowerActor tower) : ICommandExecutor
{
    public bool CanExecute(ScenarioCommand? command) => command is CatAttach;

    public Task<CommandControl> ExecuteAsync(ScenarioCommand command, CancellationToken ct)
    {
        if (command is not CatAttach(var cat, var locator))
            throw new ArgumentOutOfRangeException(nameof(command), command, "The tower only seats cats.");

        TesselController seating = tower[cat].CatController;
        switch (locator.Strategy)
        {
            case CatAnchorLocator.EStrategy.Random:
                seating.AttachCatToRandomScenarioAnchor();
                break;
            case CatAnchorLocator.EStrategy.Fixed:
                var (anchor, pose) = locator.DeconstructFixed();
                seating.AttachCatToAnchor((TesselAnchorIndex)anchor, pose);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(command), locator.Strategy, "There is no such way to find a seat.");
        }
        return Task.FromResult<CommandControl>(default);
    }
}
