namespace Lanternloft.UI;

/// <summary>How a motion gathers and loses speed. Cue sheets store these numbers.</summary>
public enum Ease
{
    Linear = 1,
    InSine = 2, OutSine = 3, InOutSine = 4,
    InQuad = 5, OutQuad = 6, InOutQuad = 7,
    InCubic = 8, OutCubic = 9, InOutCubic = 10,
    InQuart = 11, OutQuart = 12, InOutQuart = 13,
    InQuint = 14, OutQuint = 15, InOutQuint = 16,
    InExpo = 17, OutExpo = 18, InOutExpo = 19,
    InCirc = 20, OutCirc = 21, InOutCirc = 22,
    InElastic = 23, OutElastic = 24, InOutElastic = 25,
    InBack = 26, OutBack = 27, InOutBack = 28,
    InBounce = 29, OutBounce = 30, InOutBounce = 31,

    /// <summary>Follows a <see cref="KeyedCurve"/>, which need not end at 1.</summary>
    Curve = 37,
    Smoothstep = 38, Smootherstep = 39,
    CssEase = 40, CssEaseIn = 41, CssEaseOut = 42, CssEaseInOut = 43,
}
