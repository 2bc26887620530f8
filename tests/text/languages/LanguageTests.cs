using Lanternloft.Text;

namespace Lanternloft.Tests.Text;

[Collection(typeof(SharedState))]
public sealed class LanguageTests : IDisposable
{
    const string ChosenKey = "LanguageProvider_Language_1.23.0";
    const int Nothing = -1;

    readonly InLanguage _language = new(Lang.English);

    public LanguageTests() => PrefStore.DeleteAll();

    public void Dispose() => _language.Dispose();

    [Theory]
    [InlineData(SystemLanguage.Spanish, "ES", Lang.SpanishSpain)]
    [InlineData(SystemLanguage.Spanish, "AR", Lang.SpanishMexico)]
    [InlineData(SystemLanguage.Spanish, null, Lang.SpanishMexico)]
    [InlineData(SystemLanguage.Chinese, "TW", Lang.ChineseSimplified)]
    [InlineData(SystemLanguage.Thai, "TH", Lang.English)]
    [InlineData((SystemLanguage)99, null, Lang.English)]
    public void The_device_suggests_a_language(SystemLanguage device, string? country, Lang expected) =>
        Assert.Equal(expected, LanguageResolver.ResolveGameLanguage(device, country));

    [Fact]
    public void Every_language_is_offered_and_can_come_from_a_device()
    {
        var fromDevices = Enum.GetValues<SystemLanguage>()
            .SelectMany(device => new[] { "ES", "MX" }.Select(country => LanguageResolver.ResolveGameLanguage(device, country)));

        Assert.Equal(Enum.GetValues<Lang>(), fromDevices.Distinct().Order());
        Assert.Equal(Enum.GetValues<Lang>(), LangUtils.Ordered.Order());
        Assert.StartsWith(   // as their values are stored
            "en fr de es-mx zh-cn ja ko pt-br tr ru id it zh-tw pl nl uk vi es-es ro cs sv no fi da",
            string.Join(' ', Enum.GetValues<Lang>().Select(lang => lang.Tag())));
        Assert.Throws<ArgumentOutOfRangeException>("lang", () => LangUtils.NoLang.Code());
    }

    [Theory]
    [InlineData(Nothing, Lang.SpanishSpain, Lang.SpanishSpain, Nothing)]
    [InlineData((int)Lang.English, Lang.German, Lang.English, (int)Lang.English)]
    [InlineData((int)Lang.English, Lang.Swedish, Lang.Swedish, (int)Lang.Swedish)]
    public void A_stored_choice_holds_unless_the_device_s_language_is_new(int stored, Lang device, Lang used, int storedAfter)
    {
        if (stored != Nothing) PrefStore.Set(ChosenKey, stored);

        Assert.Equal(used, LangProvider.Resolve(device));
        Assert.Equal(storedAfter, PrefStore.Get(ChosenKey, Nothing));
    }

    [Fact]
    public void A_choice_made_while_the_device_s_language_was_on_offer_is_kept()
    {
        LangProvider.Lang = Lang.Polish;

        Assert.Equal(Lang.Polish, LangProvider.Resolve(Lang.Swedish));
    }

    [Fact]
    public void A_stored_value_that_is_no_language_is_dropped()
    {
        using var log = new LogCapture();
        PrefStore.Set(ChosenKey, 30);

        Assert.Equal(Lang.Czech, LangProvider.Resolve(Lang.Czech));
        Assert.False(PrefStore.Has(ChosenKey));
        log.AssertOnly("Invalid language: 30");
    }

    [Fact]
    public void Switching_changes_the_texts_and_the_order_of_dates_and_is_stored()
    {
        int generation = LangPack.Generation;

        Assert.False(LangSwitcher.Switch(Lang.English));
        Assert.True(LangSwitcher.Switch(Lang.Japanese));

        Assert.Equal("どうぞ中へ", LangPack.Text(TK(Lines.Sample.Button)));
        Assert.Equal("26/03/09", DateFormatter.FormatShortDate(new DateTime(2026, 3, 9)));
        Assert.Equal((generation + 1, (int)Lang.Japanese), (LangPack.Generation, PrefStore.Get(ChosenKey, Nothing)));
    }

    [Fact]
    public void A_damaged_pack_is_neither_switched_to_nor_stored()
    {
        using var log = new LogCapture();
        using TempFolder folder = UsePacksWithGermanCutShort();

        Assert.False(LangSwitcher.Switch(Lang.German));

        Assert.Equal((Lang.English, Lang.English), (LangProvider.Lang, LangPack.Lang));
        Assert.False(PrefStore.Has(ChosenKey));
        log.AssertOnly("The texts of German cannot be read");
    }

    [Fact]
    public void With_a_damaged_pack_the_game_starts_in_English_and_keeps_the_choice()
    {
        using var log = new LogCapture();
        using TempFolder folder = UsePacksWithGermanCutShort();
        LangProvider.Lang = Lang.German;
        LangPack.Forget();

        Assert.Equal("Come on in", LangPack.Text(TK(Lines.Sample.Button)));
        Assert.Equal((Lang.English, (int)Lang.German), (LangProvider.Lang, PrefStore.Get(ChosenKey, Nothing)));
        log.AssertOnly("the game starts in English");
    }

    static TempFolder UsePacksWithGermanCutShort()
    {
        var folder = new TempFolder();
        string packs = Directory.CreateDirectory(folder["assets/langpack"]).FullName;
        foreach (string name in new[] { "EN.bin", "DE.bin", "K.bin" })
        {
            byte[] pack = File.ReadAllBytes(Path.Combine(Folders.Assets, LangPackReader.Folder, name));
            File.WriteAllBytes(Path.Combine(packs, name), name == "DE.bin" ? pack[..^100] : pack);
        }
        Folders.Assets = folder["assets"];
        return folder;
    }
}
