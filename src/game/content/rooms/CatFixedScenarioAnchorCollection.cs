using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>The scenes of the story for which a cat must take one certain seat and pose.</summary>
public sealed class CatFixedScenarioAnchorCollection : DataAsset
{
    static readonly BundledAssetHandle _instance = new(Address.CatFixedScenarioAnchors);

    [TemplateField] Scene[] _scenes = [];

    public static CatFixedScenarioAnchorCollection Instance => _instance.Get() as CatFixedScenarioAnchorCollection ?? new();

    public bool TryGetValue(
        CatType catType, CatScenarioType scenarioType, out TesselAnchorIndex anchorIndex, out CatPoseType poseType)
    {
        Scene? found = Array.Find(_scenes, scene => scene.Cat == catType && scene.Scenario == scenarioType);
        (anchorIndex, poseType) = found is null ? default : ((TesselAnchorIndex)found.Anchor, found.Pose);
        return found is not null;
    }

    sealed class Scene
    {
        [TemplateField] public CatType Cat { get; set; }
        [TemplateField] public CatScenarioType Scenario { get; set; }
        [TemplateField] public byte Anchor { get; set; }
        [TemplateField] public CatPoseType Pose { get; set; }
    }
}
