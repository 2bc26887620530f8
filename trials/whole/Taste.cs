using System.Text.RegularExpressions;

namespace Lanternloft.Trials;

/// <summary>What draws a player, by its name. The first row that matches counts.</summary>
/// <param name="Appeal">Compared with what else is on the screen; 0 is never tapped.</param>
/// <param name="TiredFor">The seconds of play after which a tap is mostly forgotten, and the thing draws them again.</param>
sealed record Taste(string Pattern, float Appeal, float TiredFor = 60)
{
    static readonly Taste _curiosity = new("", 1, TiredFor: 3600);

    static readonly Taste[] _all =
    [
        // What ends the play, leaves the game or needs a server.
        new("SkipButton|TesterArea|Deactivate|Quit|GiveUp|LanguageButton|/Id$|Share|DataManagement|Reset|Restart", 0),
        new("Hurry|Poke|Backdrop", 0.2f),

        // What comes after a picture, a wish or a scene.
        new("Choice", 300),
        new("AcceptReward|CompleteButton|GoOn|Claim|Continue|HitArea|TapArea|Parcel|OpenLock|Reveal|Welcome", 200),

        // What brings the tower on.
        new("WorldCanvas", 60),
        new("MainQuest|MoveInBox", 30),
        new("AcceptButton|PurchaseButton|BuyButton|ShopButton|NextButton|DoneButton", 30),
        new("YesButton|PlayButton|SingleButton", 20),
        new("PlayAdButton", 10),
        new("SubButton", 5),

        new("Close|Leave|Later|No|Cancel|Back|OkButton", 2),
        new("SideQuest|PremiumCatEvent|OrgelEvent|GiftShop|Trove", 12, TiredFor: 1200),
    ];

    readonly Regex _pattern = new(Pattern, RegexOptions.Compiled);

    public static Taste For(string name) => Array.Find(_all, taste => taste._pattern.IsMatch(name)) ?? _curiosity;
}
