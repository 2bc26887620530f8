using Lanternloft.Content;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Ads;

/// <summary>
/// A strip on which a cat has its say. It keeps to the margin that the playfield always leaves below the controls, takes no
/// taps, and only ever fades, so that nothing pulls the eye from the board.
/// </summary>
public sealed class HouseBannerView : Component
{
    /// <summary>From the bottom of the window to the tips of the cat's ears.</summary>
    public const float Height = 184;

    const float FadeSeconds = 0.3f, SideMargin = 48, MostWidth = 984;

    [TemplateField] CanvasGroup _group = null!, _content = null!;
    [TemplateField] UIGraphic _ground = null!;
    [TemplateField] LText _headline = null!, _smallPrint = null!;
    [TemplateField] UISwfPlayer _cat = null!;

    public void Fill(HouseAdDef ad)
    {
        _ground.color = ad.Ground;
        _headline.SetText(ad.Headline);
        _smallPrint.SetText(ad.SmallPrint);
        _cat.Show(ad.Cat);
    }

    public void Fit(float width) => Rect!.SizeDelta = new(MathF.Min(width - 2 * SideMargin, MostWidth), Height);

    public void Enter()
    {
        _group.Alpha = 0;
        SetShown(true);
    }

    public void SetShown(bool isShown)
    {
        TweenManager.KillTweens(_group);
        if (isShown) SceneObject.SetActive(true);
        if (!SceneObject.ActiveSelf) return;

        Tween fade = _group.TweenFade(isShown ? 1 : 0, FadeSeconds);
        if (!isShown) fade.OnComplete_DeactivateTargetHost();
    }

    public void Leave()
    {
        SetShown(false);
        SceneObject.Destroy(FadeSeconds);
    }

    public async Task TurnToAsync(HouseAdDef ad)
    {
        _content.TweenFade(0, FadeSeconds);
        await Wait.Seconds(FadeSeconds, Lifetime);
        TweenManager.KillTweens(_content);
        Fill(ad);
        if (SceneObject.ActiveSelf) _content.TweenFade(1, FadeSeconds);
        else _content.Alpha = 1;
    }
}
