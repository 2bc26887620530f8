namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class PrefStoreTests : IDisposable
{
    readonly TempFolder _folder = new();

    [Fact]
    public void Values_survive_a_restart_and_keep_their_kind()
    {
        using (Folders.Open(_folder.Path))
        {
            PrefStore.Set("volume", int.MinValue);
            PrefStore.Set("이름 \"🐈\"", "line\none");
            PrefStore.Set("digits", 12);
            PrefStore.Set("digits", "12");
            PrefStore.Set("half an emoji", "🐈"[..1]);
            PrefStore.Set("gone", 1);
            PrefStore.Delete("gone");
        }
        Assert.False(PrefStore.Has("volume"));

        using (Folders.Open(_folder.Path))
        {
            Assert.Equal((int.MinValue, "none"), (PrefStore.Get("volume", 0), PrefStore.Get("volume", "none")));
            Assert.Equal((-1, "12"), (PrefStore.Get("digits", -1), PrefStore.Get("digits", "")));
            Assert.Equal("line\none", PrefStore.Get("이름 \"🐈\"", ""));
            Assert.False(PrefStore.Has("gone"));
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(PrefStore.FilePath!));
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("""{"volume": 3, "na""")]
    [InlineData("""{"volume": 3, "size": 1.5}""")]
    [InlineData("""{"volume": 3, "list": []}""")]
    [InlineData("[3]")]
    public void Damaged_preferences_are_set_aside_with_one_line(string content)
    {
        string path = _folder.Write("preferences.json", content);
        using var log = new LogCapture();

        using var folders = Folders.Open(_folder.Path);

        log.AssertOnly("are damaged, so the defaults are used");
        Assert.False(PrefStore.Has("volume"));
        Assert.Equal(content, File.ReadAllText(path + ".damaged"));
    }

    [Fact]
    public void A_failed_save_is_logged_and_tried_again()
    {
        using var folders = Folders.Open(_folder.Path);
        using var log = new LogCapture();
        DirectoryInfo obstacle = Directory.CreateDirectory(PrefStore.FilePath + SafeFile.TemporarySuffix);
        PrefStore.Set("volume", 3);

        Assert.False(PrefStore.Save());
        obstacle.Delete();
        Assert.True(PrefStore.Save());

        log.AssertOnly("could not be saved");
        Assert.Contains("volume", File.ReadAllText(PrefStore.FilePath!));
    }

    [Fact]
    public void A_data_folder_that_is_deleted_during_play_comes_back_private_locked_and_whole()
    {
        if (OperatingSystem.IsWindows()) return;   // it deletes no folder that is in use

        string data = _folder["data"];
        using var folders = Folders.Open(data);
        PrefStore.Set("volume", 3);
        PrefStore.Save();

        Directory.Delete(data, recursive: true);
        SafeFile.Write(Path.Combine(data, "boards", "N0001"), [1]);
        PrefStore.Save();

        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(data));
        Assert.Throws<IOException>(() => File.Open(Path.Combine(data, "instance.lock"), FileMode.Open));
        Assert.Contains("volume", File.ReadAllText(PrefStore.FilePath!));
    }

    public void Dispose() => _folder.Dispose();
}
