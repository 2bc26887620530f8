using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Cmd;

public sealed record ScreenDimStart : ScenarioCommand
{
    public static readonly ScreenDimStart Instance = new();
}

public sealed record ScreenDimEnd : ScenarioCommand
{
    public static readonly ScreenDimEnd Instance = new();
}

public sealed record SortingOverrideStart(SceneObjectId Id, int SortingOrder) : ScenarioCommand;

public sealed record SortingOverrideEnd(SceneObjectId Id) : ScenarioCommand;

public sealed record BgmCatTheme(CatType CatType, int Token) : ScenarioCommand;

public sealed record BgmPop(int Token) : ScenarioCommand;

/// <summary>Seats a cat in its room.</summary>
public sealed record CatAttach(CatType CatType, CatAnchorLocator CatAnchorLocator) : ScenarioCommand;
