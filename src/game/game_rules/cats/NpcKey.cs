namespace Lanternloft.GameRules;

/// <summary>The folk who speak but do not live in the tower.</summary>
public enum NpcKey : byte { Carpenter, GiftMerchant, Mousy, PencilGuy }
