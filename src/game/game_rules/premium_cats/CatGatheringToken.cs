namespace Lanternloft.GameRules;

/// <summary>How many tokens the player has gathered toward a premium cat.</summary>
public enum CatGatheringToken : byte;

public static class CatGatheringTokenUtils
{
    public const CatGatheringToken Full = (CatGatheringToken)GameConfig.PremiumCat_Tokens;

    extension(CatGatheringToken tokens)
    {
        public byte Val() => (byte)tokens;
        public bool E0() => tokens == 0;
        public bool IsFull() => tokens >= Full;
        public float Ratio() => Math.Min(1, (float)tokens.Val() / Full.Val());
        public string Str() => tokens.Val().ToString();
        public string ProgressStr() => $"{tokens.Val()}/{Full.Val()}";
    }
}
