using Lanternloft.Text;

namespace Lanternloft.Tests;

/// <summary>A language until disposal, with no choice left stored. For tests of <see cref="SharedState"/> only.</summary>
sealed class InLanguage : IDisposable
{
    readonly string _assets = Folders.Assets;

    public InLanguage(Lang lang) => LangSwitcher.Reset(lang);

    public void Dispose()
    {
        Folders.Assets = _assets;
        LangSwitcher.Reset(Lang.English);
        PrefStore.DeleteAll();
    }
}
