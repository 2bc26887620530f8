namespace Lanternloft.Text;

/// <summary>What the engine does with a text that is too large for its rectangle.</summary>
public enum TextFit : byte
{
    Overflow,
    Wrap,
    Truncate,
    WrapTruncate,

    /// <summary>Wraps, chooses a smaller size and, if that is not enough, leaves out lines.</summary>
    BestFit,

    /// <summary>Wraps and chooses a smaller size.</summary>
    BestFitWrap,

    /// <summary>Chooses a smaller size and keeps its lines.</summary>
    BestFitNoWrap,
}

public static class TextFits
{
    public static bool BestFits(this TextFit fit) => fit is TextFit.BestFit or TextFit.BestFitWrap or TextFit.BestFitNoWrap;

    public static bool Wraps(this TextFit fit) =>
        fit is TextFit.Wrap or TextFit.WrapTruncate or TextFit.BestFit or TextFit.BestFitWrap;

    public static bool Truncates(this TextFit fit) => fit is TextFit.Truncate or TextFit.WrapTruncate or TextFit.BestFit;
}
