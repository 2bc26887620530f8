using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Below the title of a graded play: its grade, the countdown, the hearts, and the sign that bans crosses.</summary>
public sealed partial class AscensionStatusWidget : Component
{
    const float HurrySec = 10, HurrySlowPeriod = 1, HurryFastPeriod = 0.3f;
    const float CountUpSec = 0.4f;
    const float Swell = 0.09f, SwellSec = 0.5f;

    [TemplateField] AscensionGradeBanner _gradeBanner = null!;
    [TemplateField] AscensionHeartsRow _hearts = null!;
    [TemplateField] TimerWithClock _timer = null!;
    [TemplateField] SceneObject _xBanCont = null!;
    [TemplateField] float _segmentPitch = 165.6f;

    [Inject] NonogramContext _ctx;

    TweenTracker _swelling;
    float _hurryPhase, _countSec = CountUpSec;
    int _countFrom, _shown;

    static ReadOnlySpan<float> WidthsBySegments => [473, 531.5f, 590];

    protected override void OnAwake()
    {
        var model = (NonogramModeModel_Ascension)_ctx.ModeModel;
        _gradeBanner.FillContent(model.Grade);
        _hearts.SetMax(model.MaxHearts);
        _hearts.SetValue(model.Hearts);
        _timer.SetGOActive(model.TimeLimit is not null);
        _xBanCont.SetActive(model.Grade.BansX());
        Arrange();

        var governor = this.RequireUpwards<AscensionPlayGovernor>();
        governor.HeartsChanged += _hearts.SetValueWithPang;
        governor.TimeExtended += CountUp;
    }

    protected override void OnLateUpdate()
    {
        if (_ctx.ModeModel.TimeLimit is not { } limit) return;

        float elapsed = Math.Min(_ctx.Timer.CalcElapsed(), limit.Val), remaining = limit.Val - elapsed;
        float step = _ctx.Timer.IsPaused ? 0 : HeldClock.Step;
        _timer.Pose(new Second(Count(remaining, step)), elapsed);

        ColorChipset colors = _ctx.ColorChipset;
        _timer.Label.color = Color.Lerp(colors.Ascension_Label, colors[ColorChip.Board_CellError], Hurry(remaining, step));
    }

    void Arrange()
    {
        int extras = (_timer.IsGOActiveSelf() ? 1 : 0) + (_xBanCont.ActiveSelf ? 1 : 0);
        float width = WidthsBySegments[extras], spare = _hearts.SpareWidth * _hearts.Node.LocalScale.X;
        Rect!.SetSize(axis: 0, width - spare);

        float x = (width - _segmentPitch * extras) / 2;
        Place(_timer.Rect!, x);
        if (_timer.IsGOActiveSelf()) x += _segmentPitch;
        Place(_hearts.Rect!, x - spare / 2);
        Place(_xBanCont.Rect!, x + _segmentPitch - spare);

        static void Place(RectNode segment, float x) => segment.AnchoredPosition = segment.AnchoredPosition with { X = x };
    }

    int Count(float remaining, float step)
    {
        int seconds = (int)MathF.Ceiling(remaining);
        _countSec = Math.Min(_countSec + step, CountUpSec);
        return _shown = _countSec < CountUpSec ? (int)float.Lerp(_countFrom, seconds, _countSec / CountUpSec) : seconds;
    }

    /// <returns>How far the label has turned to the colour of a mistake.</returns>
    float Hurry(float remaining, float step)
    {
        _hurryPhase = remaining is > 0 and <= HurrySec
            ? _hurryPhase + step / float.Lerp(HurryFastPeriod, HurrySlowPeriod, remaining / HurrySec)
            : 0;
        return 0.5f - 0.5f * float.CosPi(2 * _hurryPhase);
    }

    void CountUp()
    {
        (_countFrom, _countSec) = (_shown, 0);
        TweenManager.KillTweens(_timer.Label.Node);
        AscensionRefillPop.Play(_timer.Label, from: 1);
        _swelling.Complete();
        _swelling = Node.TweenPunchScale(new(Swell), SwellSec, vibrato: 2, elasticity: 0.3f).Track();
    }
}
