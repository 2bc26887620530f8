namespace Lanternloft.UI;

/// <summary>Fades several groups as one, from the alpha of the first.</summary>
public readonly struct FadeGroup(params CanvasGroup[] targets)
{
    public void DisableInteractable()
    {
        foreach (CanvasGroup group in targets) group.Interactable = false;
    }

    public Tween To(float endValue, float duration) => Tweens.FromTo(targets, SetAlphas, targets[0].Alpha, endValue, duration);

    public Tween FadeOutAndDeactivate(float duration) => To(0, duration).OnComplete(Deactivate);

    static void SetAlphas(object groups, float alpha)
    {
        foreach (CanvasGroup group in (CanvasGroup[])groups) group.Alpha = alpha;
    }

    static void Deactivate(Tween tween)
    {
        foreach (CanvasGroup group in tween.TargetAs<CanvasGroup[]>())
            if (group.IsAlive()) group.SetGOActive(false);
    }
}
