using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A piece that is tried out at its place in the room, with a white edge around it.</summary>
public sealed class InteriorPreview : Component
{
    const float PreviewZ = 0.505f, EdgeBehind = 0.0001f, PulseSeconds = 0.7f, PulseDelay = 0.3f, LockedShare = 0.7f;
    const int FilledPart = 1;

    static readonly ShaderProp _factorId = ShaderProp.Of("_Factor");

    DrawProps _props = null!;

    public InteriorKey Key { get; private set; }

    public static void LoadOutlines(CatType cat) =>
        BoxStuffOutlineManager.PrewarmOutlineAssets(cat, Tables.Interior[cat].BuildAllMask());

    public static Color LockedColor(CatType cat) =>
        Color.Lerp(Color.White, BoxStuffOutlineManager.SilhouetteColor(cat), LockedShare);

    /// <param name="interiorMat">For a piece on offer, which pulses.</param>
    public static InteriorPreview Create(BoxActor box, InteriorModel model, Material interiorMat)
    {
        Material material = model.Availability switch
        {
            InteriorAvailability.Locked => MaterialCatalog.UISolid,
            InteriorAvailability.Lacking => MaterialCatalog.UISepiaPremult,
            _ => interiorMat,
        };
        InteriorKey key = model.InteriorKey;
        SceneObject made = RendererInstantiator.Instantiate(
            box.Node, BoxStuffMeshRepo.Get(key), material, box.BoxDef.CreateMaterialPropertyBlock());
        made.Name = "Preview";
        made.Node.LocalPosition = box.GetInterior(key.Index).LocalPosition.WithZ(PreviewZ);

        var preview = made.Add<InteriorPreview>();
        (preview.Key, preview._props) = (key, made.Get<MeshRenderer>()!.Props[0]);
        if (model.Availability == InteriorAvailability.Locked) preview._props.Set(ShaderProp.Color, LockedColor(box.CatType));
        if (model.IsOnOffer) preview.Pulse();
        preview.AddEdgeAsync().Forget();
        return preview;
    }

    void Pulse() => Tweens
        .Progress(this, static (preview, factor) => ((InteriorPreview)preview)._props.Set(_factorId, factor), PulseSeconds)
        .SetEase(Ease.InOutSine).SetDelay(PulseDelay).SetLoops(-1, LoopType.Yoyo);

    async Task AddEdgeAsync()
    {
        if (await B.Mesh(CatAssetLocator.OutlineMesh(Key)).ToTask() is not { } outline || !this.IsAlive()) return;
        Mesh filled = MeshPool.Scope(SceneObject);
        filled.CopySubMeshForCanvas(outline, FilledPart, Matrix4x4.Identity);
        var white = new DrawProps();
        white.Set(ShaderProp.Color, Color.White);
        SceneObject edge = RendererInstantiator.Instantiate(Node, filled, MaterialCatalog.UIInteriorOutline, white);
        edge.Node.LocalPosition = new(0, 0, EdgeBehind);
    }
}
