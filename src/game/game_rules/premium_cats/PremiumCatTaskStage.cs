namespace Lanternloft.GameRules;

/// <summary>Which of a premium cat's five tasks the player is at.</summary>
public enum PremiumCatTaskStage : byte { _0, _1, _2, _3, _4, Complete }

public static class PremiumCatTaskStageUtils
{
    extension(PremiumCatTaskStage stage)
    {
        public byte Val() => (byte)stage;
        public string Str() => stage.Val().ToString();
        public bool IsEven() => byte.IsEvenInteger(stage.Val());
        public bool IsOdd() => !stage.IsEven();
        public bool OnlyOneTaskLeft() => stage == PremiumCatTaskStage._4;
        public bool IsAllCompleted() => stage == PremiumCatTaskStage.Complete;
    }
}
