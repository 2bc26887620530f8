using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>
/// The three stars of a standard play. The last lit one blinks after a mistake, the faster the nearer its loss is.
/// </summary>
public sealed partial class StarWidget : Component, IColorChipBinding
{
    const float LossDelay = 0.15f, LossSeconds = 1.4f;

    [TemplateField] UIGraphic _container = null!;
    [TemplateField] UIGraphic[] _stars = [], _glints = [];
    [Inject] NonogramContext _ctx;

    int _activeStarCount = StarModel.MostStars;
    ColorChipset? _colors;
    double? _blinkingSince;

    StarModel StarModel => ((NonogramModeModel_Standard)_ctx.ModeModel).StarModel;

    /// <summary>How much of its colour a blinking star has, from 0 to 1.</summary>
    /// <param name="progress">What is left of the star.</param>
    internal static float Blink(float progress, float seconds)
    {
        float depth = Math.Clamp(1.4f * (1 - progress * progress * progress), 0, 0.7f);
        float swing = MathF.Sin(MathF.Pow(2, 1 - progress) * 3.5f * seconds * MathF.PI);
        return MathF.Min(MathF.Sqrt(1 - (swing + 1) / 2 * depth), 1);
    }

    public void Apply(ColorChipset colors)
    {
        _colors = colors;
        _container.Renderer.Color = colors.StarCont_Bg;
        Repaint();
    }

    protected override void OnStart()
    {
        _activeStarCount = StarModel.StarCount;
        Repaint();
        _ctx.EventBus.AfterMistake += HandleAfterMistake;
    }

    protected override void OnUpdate()
    {
        if (_blinkingSince is not { } since) return;

        float progress = StarModel.CalculateProgress(Clocks.Now);
        SetStar(_activeStarCount - 1, Blink(progress, (float)(Clocks.Now - since)));
        if (progress >= 1) _blinkingSince = null;
    }

    void HandleAfterMistake(Coord coord, MistakeCost cost)
    {
        _blinkingSince = null;
        if (_activeStarCount == 1) return;
        if (StarModel.StarCount == _activeStarCount)
        {
            _blinkingSince = Clocks.Now;
            return;
        }

        FlashLoss(_stars[_activeStarCount - 1]);
        _activeStarCount = StarModel.StarCount;
        Repaint();
    }

    void FlashLoss(UIGraphic star)
    {
        SceneObject lost = star.SceneObject.Clone(star.Node.Parent);
        ElementRenderer flash = lost.Get<UIGraphic>()!.Renderer;
        flash.Color = _colors!.Board_CellError;
        flash.TweenFade(0, LossSeconds).SetDelay(LossDelay).SetEase(Ease.InSine);
        lost.Node.TweenScale(1, 0.4f).From(1.5f).SetEase(Ease.OutBack);
        lost.Destroy(LossDelay + LossSeconds);
    }

    void Repaint()
    {
        for (int index = 0; index < _stars.Length; index++) SetStar(index, lit: index < _activeStarCount ? 1 : 0);
    }

    void SetStar(int index, float lit)
    {
        _stars[index].Renderer.Color = Color.Lerp(_colors!.StarCont_Slot, _colors.StarCont_Star, lit);
        _glints[index].Renderer.Alpha = lit;
    }
}
