using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The place of one gold of a level's reward: empty, waiting to be collected, or ticked off.</summary>
public sealed class ResultRewardSlot : Component, IUIPointerClick
{
    const float PulseScale = 1.04f, PulseSeconds = 0.5f;
    const float MarkScale = 0.7f, MarkSeconds = 0.3f;

    [TemplateField] UIGraphic _hollow = null!, _gold = null!;
    [TemplateField] CanvasGroup _mark = null!;
    [TemplateField] ParticleSystem _pang = null!;

    TweenTracker _pulse;

    public event Action? Tapped;

    public Color HollowColor
    {
        set => _hollow.color = value;
    }

    public void Show(bool hasGold, bool isPaid)
    {
        _gold.SetGOActive(hasGold);
        _mark.SetGOActive(isPaid);
    }

    public void Arm()
    {
        Disarm();
        _gold.raycastTarget = true;
        _pulse = _gold.Node.TweenScale(PulseScale, PulseSeconds).From(1)
            .SetEase(Ease.InOutSine).SetLoops(-1, LoopType.Yoyo).Track();
    }

    public void Disarm()
    {
        _gold.raycastTarget = false;
        _pulse.RestoreAndKill();
    }

    public void TickOff()
    {
        Disarm();
        _mark.SetGOActive(true);
        _mark.Node.TweenScale(1, MarkSeconds).From(MarkScale).SetEase(Ease.OutBack);
        _mark.TweenFade(1, MarkSeconds).From(0);
        _pang.Play();
    }

    void IUIPointerClick.OnPointerClick(UIPointerData pointer)
    {
        if (_gold.raycastTarget) Tapped?.Invoke();
    }

    protected override void OnDisable() => Disarm();
}
