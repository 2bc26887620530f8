namespace Lanternloft.GameRules;

/// <summary>The player's rank in ascension, raised one at a time by experience.</summary>
public enum AscensionTier : ushort { None, First }

public enum AscensionXp : uint { Zero }

/// <summary>A tier and the experience gathered toward the next one.</summary>
public readonly record struct AscensionStanding(AscensionTier Tier, AscensionXp Xp)
{
    /// <summary>How full the experience bar is, from 0 to 1.</summary>
    public float Ratio => Math.Min(1, (float)Xp.Val() / Tier.XpToAdvance().Val());

    public static AscensionStanding FromTotalXp(uint totalXp)
    {
        AscensionTier tier = AscensionTier.None;
        for (; totalXp >= tier.XpToAdvance().Val(); tier = tier.Next())
            totalXp -= tier.XpToAdvance().Val();
        return new(tier, (AscensionXp)totalXp);
    }
}
