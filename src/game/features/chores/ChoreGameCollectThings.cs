using Lanternloft.Tower;

namespace Lanternloft.Features;

/// <summary>The cat's things lie half hidden behind its neighbours' furniture, and glint now and then.</summary>
public sealed class ChoreGameCollectThings : Component
{
    const float ShineAfterSeconds = 1, ShinePeriod = 2.5f, ShineAbove = 0.75f, MostShine = 0.3f;

    static readonly ShaderProp _shinePower = ShaderProp.Of("_ShinePower");

    Material _material = null!;
    float _seconds = -ShineAfterSeconds;

    public static void Run(ChoreGameActivity activity, TowerActor tower)
    {
        Material material = ChoreGameUtils.Load(Address.ChoreItem).Derive();
        activity.SceneObject.Add<ChoreGameCollectThings>()._material = material;

        ChoreGameModel chore = activity.Model;
        var places = ChoreGameUtils.SelectAvailableSlots(tower, chore.Suggester, Rng.Shared);
        foreach (var (box, slot) in places.Take(chore.Requirement))
        {
            Sprite picture = activity.PickSprite();
            SpriteRenderer item = ChoreGameUtils.InstantiateItemInSlot(box, slot, picture);
            item.Materials = [material];
            activity.Scatter(item.SceneObject, picture);
        }
    }

    protected override void OnUpdate()
    {
        _seconds += HeldClock.Step;
        float crest = (MathF.Sin(MathF.Max(0, _seconds) * MathF.Tau / ShinePeriod) - ShineAbove) / (1 - ShineAbove);
        _material.Set(_shinePower, MathF.Max(0, crest) * MostShine);
    }

    protected override void OnDestroy() => _material.DestroyNow();
}
