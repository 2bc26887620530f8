using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tower;

/// <summary>A cat that lives in a room of the tower. Its origin is the middle of its seat.</summary>
public sealed class CatActor : Component
{
    const float VanishSeconds = 0.15f, AppearSeconds = 0.2f;

    public CatModel Model { get; private set; } = null!;

    [TemplateField] public CatPoseAnimationController AnimationController { get; private set; } = null!;

    public CatType Type => Model.Type;

    public Vector2 Position => Node.Position.XY();

    public void Initialize(CatModel model) => Model = model;

    public void SetActive(bool active) => SceneObject.SetActive(active);

    /// <summary>Fades it out, and then switches it off.</summary>
    public void Vanish() => AnimationController.TweenFadeOut(VanishSeconds).OnComplete_DeactivateTargetHost();

    public void Appear()
    {
        SetActive(true);
        AnimationController.TweenFadeIn(AppearSeconds);
    }
}

public static class CatSpawner
{
    public static CatActor SpawnActor(CatModel model, Node? parent)
    {
        Template template = B.TemplateSync(Address.CatActor)
            ?? throw new InvalidOperationException("The cat's template is not among the baked assets.");

        CatActor cat = Obj.Instantiate(template, parent).Get<CatActor>()!;
        cat.Name = $"{model.Type}Cat";
        cat.Initialize(model);
        cat.AnimationController.SwfView.SetClip(CatClipCache.Get(model.Type), CatSequenceUtils.SitIdle);
        return cat;
    }
}
