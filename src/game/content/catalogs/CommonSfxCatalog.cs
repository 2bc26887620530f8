using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>The sounds of things that are earned: as they pop up, and as they reach their counter.</summary>
public static class CommonSfxCatalog
{
    static readonly BundledAssetHandle _bbong = new(Address.Sfx_Bbong), _coinEarn = new(Address.Sfx_CoinEarn);

    public static SfxDef? Bbong => _bbong.Get() as SfxDef;

    public static SfxDef? CoinEarn => _coinEarn.Get() as SfxDef;

    public static void Prewarm()
    {
        _bbong.Prewarm();
        _coinEarn.Prewarm();
    }
}
