using Lanternloft.Ads;

namespace Lanternloft.Devtools;

/// <summary>Every house ad, one at a time.</summary>
public sealed class HouseAdSheet : LeafedSheet
{
    [TemplateField] HouseAdCatalog _catalog = null!;
    [TemplateField] HouseAdView _view = null!;
    [TemplateField] HouseBannerView _banner = null!;

    protected override int Count => _catalog.Ads.Length;

    protected override string Show(int number)
    {
        _view.Fill(_catalog.Ads[number], canSkip: true);
        _banner.Fill(_catalog.Ads[number]);
        return $"{_catalog.Ads[number].Cat}";
    }
}
