using Lanternloft.GameRules;

namespace Lanternloft.Dialogues;

/// <summary>How a cat's scene is staged. The default is any seat, and the music as it is.</summary>
public readonly record struct ScenarioMetadata(CatAnchorLocator CatAnchorLocator, bool ChangeBgm)
{
    public static ScenarioMetadata CreateDefaultForCatMission() => new(CatAnchorLocator.CreateRandom(), ChangeBgm: true);

    public static ScenarioMetadata CreateDefaultForTotemMission() => new(CatAnchorLocator.CreateRandom(), ChangeBgm: false);
}

/// <summary>Where in its room a cat sits during a scene.</summary>
public readonly record struct CatAnchorLocator(CatAnchorLocator.EStrategy Strategy, int Arg1, int Arg2)
{
    public enum EStrategy : byte { Random, Fixed }

    public static CatAnchorLocator CreateRandom() => new(EStrategy.Random, 0, 0);

    public static CatAnchorLocator CreateFixed(byte anchorIndex, CatPoseType poseType) =>
        new(EStrategy.Fixed, anchorIndex, (int)poseType);

    public (byte AnchorIndex, CatPoseType PoseType) DeconstructFixed() => ((byte)Arg1, (CatPoseType)Arg2);
}
