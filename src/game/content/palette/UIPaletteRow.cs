namespace Lanternloft.Content;

/// <summary>The kinds of art that take their colours from the palette. Each value is the hash of its name.</summary>
public enum UIPaletteFamily : uint
{
    NonogramPlayButton = 0x16073B98,
    AscensionMedal01 = 0x24A6E10C,
    AscensionMedal02 = 0x24A6E10D,
    AscensionMedal03 = 0x24A6E10E,
    AscensionMedal05 = 0x24A6E110,
    AscensionMedal06 = 0x24A6E111,
    AscensionMedal07Back = 0xF09AF4E3,
    AscensionMedal07Front = 0x044B799B,
    AscensionMedal08 = 0x24A6E113,
    AscensionMedal09 = 0x24A6E114,
    AscensionRosetteRibbon = 0x3A5B1AEA,
    TitleLogo = 0xF691D838,
    AscensionTransitionLogo = 0xF54161C4,
    AscensionTransitionPencil = 0x53C441CE,
    AscensionTransitionPattern = 0xC36DAEB1,
    NonogramGalleryPanel = 0xF2850C66,
    NonogramGalleryPlate = 0xF28ADF2C,
    NonogramGalleryTitlePlate = 0x877BA00E,
    PremiumCatRibbonDecor = 0xA9BBF0E5,
    PushFace = 0x9266D594,
    PressedFace = 0x02FE344A,
    AchievementCard = 0xB9C914C8,
}

/// <summary>The rows of the palette, named Family_Variant. Their colours are in assets/palette.txt.</summary>
public enum UIPaletteRow : ushort
{
    NonogramPlayButton_Standard_Normal = 1, NonogramPlayButton_Standard_Hard = 9,

    AscensionMedal01_Bronze = 17, AscensionMedal01_Silver = 25, AscensionMedal01_Gold = 33,

    AscensionMedal02_Bronze = 41, AscensionMedal02_Silver = 49, AscensionMedal02_Gold = 57,

    AscensionMedal03_Bronze = 65, AscensionMedal03_Silver = 73, AscensionMedal03_Gold = 81,

    AscensionMedal05_Bronze = 89, AscensionMedal05_Silver = 97, AscensionMedal05_Gold = 105,

    AscensionMedal06_Bronze = 113, AscensionMedal06_Silver = 121, AscensionMedal06_Gold = 129,

    AscensionMedal07Back_Bronze = 137, AscensionMedal07Back_Silver = 145, AscensionMedal07Back_Gold = 153,

    AscensionMedal07Front_Bronze = 161, AscensionMedal07Front_Silver = 169, AscensionMedal07Front_Gold = 177,

    AscensionMedal08_Bronze = 186, AscensionMedal08_Silver = 202, AscensionMedal08_Gold = 218,

    AscensionMedal09_Bronze = 235, AscensionMedal09_Silver = 267, AscensionMedal09_Gold = 299,

    AscensionRosetteRibbon_Red = 330, AscensionRosetteRibbon_Orange = 346, AscensionRosetteRibbon_Yellow = 362,
    AscensionRosetteRibbon_Green = 378, AscensionRosetteRibbon_Blue = 394, AscensionRosetteRibbon_Indigo = 410,
    AscensionRosetteRibbon_Purple = 426,

    TitleLogo_Day = 440, TitleLogo_Night = 444, TitleLogo_Sunset = 448, TitleLogo_Holiday = 452, TitleLogo_Snowcat = 456,
    TitleLogo_Halloween = 460, TitleLogo_Rain = 464,

    AscensionTransitionLogo_Green = 470, AscensionTransitionLogo_Blue = 486, AscensionTransitionLogo_Purple = 502,
    AscensionTransitionLogo_Orange = 518,

    AscensionTransitionPencil_Green = 532, AscensionTransitionPencil_Blue = 536, AscensionTransitionPencil_Purple = 540,

    AscensionTransitionPattern_Green = 546, AscensionTransitionPattern_Blue = 562, AscensionTransitionPattern_Purple = 578,

    NonogramGalleryPanel_Normal = 593, NonogramGalleryPanel_Hard = 601,

    NonogramGalleryPlate_Normal = 608, NonogramGalleryPlate_Hard = 612,

    NonogramGalleryTitlePlate_Normal = 616, NonogramGalleryTitlePlate_Hard = 620,

    PremiumCatRibbonDecor_Holiday = 624, PremiumCatRibbonDecor_Picnic = 628, PremiumCatRibbonDecor_Shark = 632,
    PremiumCatRibbonDecor_Snow = 636, PremiumCatRibbonDecor_Pirate = 640, PremiumCatRibbonDecor_Ghost = 644,
    PremiumCatRibbonDecor_Raincoat = 648, PremiumCatRibbonDecor_Vampire = 652, PremiumCatRibbonDecor_Diver = 656,

    PushFace_SkyDay = 661, PushFace_SkyNight = 669, PushFace_CheckGreen = 677, PushFace_CheckRed = 685,
    PushFace_CheckYellow = 693, PushFace_FruitApple = 701, PushFace_FruitPineapple = 709, PushFace_SkyDawn = 717,
    PushFace_CherryBlossom = 725, PushFace_LacePink = 733, PushFace_LaceBlue = 741, PushFace_GinghamCheck_Pink = 749,
    PushFace_GinghamCheck_Yellow = 757, PushFace_GinghamCheck_Blue = 765, PushFace_Jungle = 773, PushFace_Pool = 781,
    PushFace_Tropical = 789, PushFace_Holiday = 797, PushFace_Space = 805, PushFace_SpringPond = 813, PushFace_Beach = 821,
    PushFace_SnowTown = 829, PushFace_FlowerParty = 837, PushFace_TropicalOcean = 845, PushFace_PumpkinFriends = 853,
    PushFace_TravelLake = 861, PushFace_TravelDesert = 869, PushFace_TravelBeach = 877, PushFace_TravelCity = 885,
    PushFace_Raindrop = 893, PushFace_Orgel = 901, PushFace_Vampire = 909, PushFace_Catlantis = 917,

    PressedFace_SkyDay = 925, PressedFace_SkyNight = 933, PressedFace_CheckGreen = 941, PressedFace_CheckRed = 949,
    PressedFace_CheckYellow = 957, PressedFace_FruitApple = 965, PressedFace_FruitPineapple = 973, PressedFace_SkyDawn = 981,
    PressedFace_CherryBlossom = 989, PressedFace_LacePink = 997, PressedFace_LaceBlue = 1005,
    PressedFace_GinghamCheck_Pink = 1013, PressedFace_GinghamCheck_Yellow = 1021, PressedFace_GinghamCheck_Blue = 1029,
    PressedFace_Jungle = 1037, PressedFace_Pool = 1045, PressedFace_Tropical = 1053, PressedFace_Holiday = 1061,
    PressedFace_Space = 1069, PressedFace_SpringPond = 1077, PressedFace_Beach = 1085, PressedFace_SnowTown = 1093,
    PressedFace_FlowerParty = 1101, PressedFace_TropicalOcean = 1109, PressedFace_PumpkinFriends = 1117,
    PressedFace_TravelLake = 1125, PressedFace_TravelDesert = 1133, PressedFace_TravelBeach = 1141,
    PressedFace_TravelCity = 1149, PressedFace_Raindrop = 1157, PressedFace_Orgel = 1165, PressedFace_Vampire = 1173,
    PressedFace_Catlantis = 1181,

    AchievementCard_Pink = 1189, AchievementCard_Yellow = 1197, AchievementCard_Green = 1205,
}
