using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>The flags of main and side missions. Screens refer to the asset of this name from their templates.</summary>
public sealed class MissionSpriteCatalog : DataAsset
{
    [TemplateField] public Sprite? MainMissionIcon { get; private set; }
    [TemplateField] public Sprite? SideMissionIcon { get; private set; }
    [TemplateField] public Sprite? MainMissionFlag { get; private set; }
    [TemplateField] public Sprite? SideMissionFlag { get; private set; }
    [TemplateField] public Sprite? MainMissionFlagBig { get; private set; }
    [TemplateField] public Sprite? SideMissionFlagBig { get; private set; }
    [TemplateField] public Sprite? MainMissionFlagSmall { get; private set; }
    [TemplateField] public Sprite? SideMissionFlagSmall { get; private set; }

    public Sprite? GetMissionIcon(MissionKey mission) => mission.IsMain() ? MainMissionIcon : SideMissionIcon;

    public Sprite? GetFlagBig(bool isMainMission) => isMainMission ? MainMissionFlagBig : SideMissionFlagBig;

    public Sprite? GetFlagSmall(bool isMainMission) => isMainMission ? MainMissionFlagSmall : SideMissionFlagSmall;
}
