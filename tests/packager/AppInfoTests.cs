using System.Xml.Linq;
using Lanternloft.Text;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Packager;

public sealed class AppInfoTests
{
    [Fact]
    public void MacOS_knows_of_every_language_of_the_game()
    {
        XElement info = XDocument.Load(Path.Combine(Checkout.Root, "scripts/package/Info.plist")).Root!.Element("dict")!;
        XElement languages = info.Elements("key").Single(key => key.Value == "CFBundleLocalizations").ElementsAfterSelf().First();

        Assert.Equal(LangUtils.Ordered.Order(), languages.Elements().Select(language => LangOf(language.Value)).Order());
    }

    static Lang LangOf(string locale) =>
        LangUtils.TryFromSystem(SystemLanguage.Of(locale), locale.Split('-')[^1], out Lang lang) ? lang : LangUtils.NoLang;
}
