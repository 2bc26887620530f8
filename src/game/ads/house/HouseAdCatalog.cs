using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Ads;

/// <summary>One house ad: a cat recommends its room, or else the feature that the icon stands for.</summary>
public sealed class HouseAdDef
{
    [TemplateField] public CatType Cat { get; init; }
    [TemplateField] public TextForm Headline { get; init; }
    [TemplateField] public TextForm Pitch { get; init; }
    [TemplateField] public TextForm SmallPrint { get; init; }
    [TemplateField] public Color Ground { get; init; }

    /// <summary>The colour of the paws that lie on the banner's sign.</summary>
    [TemplateField] public Color Paws { get; init; }

    [TemplateField] public Sprite? Icon { get; init; }

    public bool ShowsRoom => Icon is null;
}

public sealed class HouseAdCatalog : DataAsset
{
    /// <summary>Has a <see cref="HouseAdView"/>.</summary>
    [TemplateField] public Template Screen { get; init; } = null!;

    /// <summary>Has a <see cref="HouseBannerView"/>.</summary>
    [TemplateField] public Template Banner { get; init; } = null!;

    /// <summary>In the order in which they take turns.</summary>
    [TemplateField] public HouseAdDef[] Ads { get; init; } = [];
}
