namespace Lanternloft.Text;

/// <summary>The stages of the pipeline, in the order in which they run.</summary>
public enum TextStage : byte { Concat, Break, Affix, Mask, Emphasis, Direction }

/// <summary>Has the <see cref="TextStages.Bit"/> of each of its stages.</summary>
[Flags]
public enum TextStageSet : byte { None }

public static class TextStages
{
    public const int Count = 6;

    public static TextStageSet Bit(this TextStage stage) => (TextStageSet)(1 << (int)stage);
}

/// <summary>Turns the string that a label has resolved into the one that the engine draws.</summary>
public static class TextPipeline
{
    /// <summary>A stage that throws leaves its exception in its slot of <paramref name="thrown"/>; the others go on.</summary>
    /// <returns>The stages that threw.</returns>
    public static TextStageSet Run(ref TextEdit text, in TextSpec spec, string? prefix, string? suffix, Span<Exception?> thrown)
    {
        if (text.Lang != spec.Lang || text.Role != spec.Role)
            throw new ArgumentException($"the edit is {text.Lang} {text.Role}, the spec {spec.Lang} {spec.Role}", nameof(spec));
        if (thrown.Length < TextStages.Count)
            throw new ArgumentException($"{thrown.Length} slots, where a stage each takes {TextStages.Count}", nameof(thrown));

        TextStageSet failed = TextStageSet.None;
        for (TextStage stage = TextStage.Concat; stage <= TextStage.Direction; stage++)
        {
            if (stage == TextStage.Mask) TextSoftHyphens.Strip(ref text);
            if (!Runs(spec, stage, prefix, suffix)) continue;

            try
            {
                Apply(ref text, spec, stage, prefix, suffix);
            }
            catch (Exception error)
            {
                thrown[(int)stage] = error;
                failed |= stage.Bit();
            }
        }
        return failed;
    }

    public static bool Runs(in TextSpec spec, TextStage stage, string? prefix, string? suffix) => stage switch
    {
        TextStage.Concat => spec.Concat,
        TextStage.Break => spec.Break != TextBreak.None,
        TextStage.Affix => !string.IsNullOrEmpty(prefix) || !string.IsNullOrEmpty(suffix),
        TextStage.Mask => spec.Mask != TextMaskKind.None,
        TextStage.Emphasis => spec.Emphasis != TextEmphasis.None,
        TextStage.Direction => LangUtils.IsRtl(spec.Lang),
        _ => throw new ArgumentOutOfRangeException(nameof(stage)),
    };

    public static void Apply(ref TextEdit text, in TextSpec spec, TextStage stage, string? prefix, string? suffix)
    {
        switch (stage)
        {
            case TextStage.Concat:
                TextConcat.Apply(ref text, spec.ConcatThreshold_En);
                break;
            case TextStage.Break when spec.Break == TextBreak.Balance:
                TextBalance.Apply(ref text, spec.LineChar_En, spec.MaxLines, spec.BreakSingleLongLine, TextShrink.BreakBox(spec));
                break;
            case TextStage.Break when spec.Break == TextBreak.Wrap:
                TextWrap.Apply(ref text, spec.LineChar_En, spec.MaxLines);
                break;
            case TextStage.Affix:
                text.Edit().Insert(0, prefix);
                text.Edit().Append(suffix);
                break;
            case TextStage.Mask when spec.Mask == TextMaskKind.Questionize:
                TextMask.Questionize(text.Edit(), text.Scratch);
                break;
            case TextStage.Mask when spec.Mask == TextMaskKind.QuestionizeMin3:
                TextMask.QuestionizeMin3(text.Edit(), spec.MaskMaxChars, text.Scratch);
                break;
            case TextStage.Emphasis when spec.Emphasis == TextEmphasis.BoldToColor:
                TextBoldToColor.Apply(ref text, spec.EmphasisColor);
                break;
            case TextStage.Direction:
                TextDirection.Apply(ref text, spec);
                break;
            default:
                throw new ArgumentOutOfRangeException(
                    nameof(spec), $"{stage} has no kind {spec.Break}/{spec.Mask}/{spec.Emphasis}");
        }
    }
}
