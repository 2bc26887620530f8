/*
 * Checks that preferences written to a folder are read back when the same folder is opened again.
 */
namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class StoredPrefTests
{
    [Fact]
    public void Settings_survive_a_restart_and_a_suffix_keeps_identities_apart()
    {
        using var temp = new TempFolder();
        var incognito = new Pref("i");
        using (Folders.Open(temp.Path))
        {
            Pref.Instance.U64("Player").Value = 1ul << 50;
            incognito.U64("Player").Value = 2;
            incognito.Save();
        }
        // With the folder closed the value must not linger in memory, so the next read has to come
        // from disk.
        Assert.False(Pref.Instance.HasKey("Player"));

        using (Folders.Open(temp.Path))
            Assert.Equal((1ul << 50, 2ul), (Pref.Instance.U64("Player").Value, incognito.U64("Player").Value));
    }
}
