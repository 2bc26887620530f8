using static Lanternloft.GameRules.TowerSkinKey;

namespace Lanternloft.GameRules;

public static class TowerSkinUtils
{
    public static readonly IReadOnlyList<TowerSkinKey> All = Enum.GetValues<TowerSkinKey>();

    /// <summary>As the skin selector lists them.</summary>
    public static readonly IReadOnlyList<TowerSkinKey> Ordered =
    [
        TowerSkinKey.Day, Night, Sunset, Space, Autumn, Winter, SpringPond, Rain, Island, PirateBay, Halloween, Holiday,
        Snowcat, Vampire, Ocean,
    ];

    extension(TowerSkinKey key)
    {
        public byte Val() => (byte)key;

        /// <summary>Whether the skin comes with a product of its own, as against with a premium cat.</summary>
        public bool IsPremium() => key == Sunset;

        public AmbientBed? Ambient() => key == Rain ? AmbientBeds.Rain : null;

        public BgmKey? SpecialBgm() => key switch
        {
            Night or Space => BgmKeyUtils.HashBgmKey("Home_Night"),
            Holiday or Snowcat => BgmKeyUtils.HashBgmKey("Home_Holiday"),
            Halloween => BgmKeyUtils.HashBgmKey("Home_Halloween"),
            _ => null,
        };
    }
}
