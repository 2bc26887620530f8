namespace Lanternloft.Engine;

/// <summary>The language that the machine is set to. The numbers go into analytics: add new ones at the end.</summary>
public enum SystemLanguage
{
    Unknown, Arabic, Chinese, ChineseSimplified, ChineseTraditional, Czech, Danish, Dutch, English, Finnish, French, German,
    Indonesian, Italian, Japanese, Korean, Norwegian, Polish, Portuguese, Romanian, Russian, Spanish, Swedish, Thai, Turkish,
    Ukrainian, Vietnamese,
}

static class SystemLanguages
{
    extension(SystemLanguage)
    {
        /// <param name="locale">Such as "de", "pt-BR" or "zh-Hant-HK".</param>
        public static SystemLanguage Of(string locale) => locale.Split('-') switch
        {
            ["ar", ..] => SystemLanguage.Arabic,
            ["cs", ..] => SystemLanguage.Czech,
            ["da", ..] => SystemLanguage.Danish,
            ["de", ..] => SystemLanguage.German,
            ["en", ..] => SystemLanguage.English,
            ["es", ..] => SystemLanguage.Spanish,
            ["fi", ..] => SystemLanguage.Finnish,
            ["fr", ..] => SystemLanguage.French,
            ["id", ..] => SystemLanguage.Indonesian,
            ["it", ..] => SystemLanguage.Italian,
            ["ja", ..] => SystemLanguage.Japanese,
            ["ko", ..] => SystemLanguage.Korean,
            ["nb" or "nn" or "no", ..] => SystemLanguage.Norwegian,
            ["nl", ..] => SystemLanguage.Dutch,
            ["pl", ..] => SystemLanguage.Polish,
            ["pt", ..] => SystemLanguage.Portuguese,
            ["ro", ..] => SystemLanguage.Romanian,
            ["ru", ..] => SystemLanguage.Russian,
            ["sv", ..] => SystemLanguage.Swedish,
            ["th", ..] => SystemLanguage.Thai,
            ["tr", ..] => SystemLanguage.Turkish,
            ["uk", ..] => SystemLanguage.Ukrainian,
            ["vi", ..] => SystemLanguage.Vietnamese,
            ["zh", "Hans" or "CN" or "SG", ..] => SystemLanguage.ChineseSimplified,
            ["zh", "Hant" or "TW" or "HK" or "MO", ..] => SystemLanguage.ChineseTraditional,
            ["zh", ..] => SystemLanguage.Chinese,
            _ => SystemLanguage.Unknown,
        };
    }
}
