using System.Text;
using Lanternloft.Devtools;

namespace Lanternloft.Tests.Devtools;

public sealed class DeviceFilesTests : IDisposable
{
    readonly TempFolder _disk = new();
    readonly FileRoots _roots;

    public DeviceFilesTests()
    {
        _disk.Write("data/cache/content/tune.ogg", "tune");
        _roots = new(_disk["data"], _disk["data/cache"], _disk.Write("data/preferences.json", "{}"));
    }

    public void Dispose() => _disk.Dispose();

    [Theory]
    [InlineData("persistent", "persistent")]
    [InlineData("persistent/./", "persistent")]
    [InlineData("cache//content/./tune.ogg", "cache/content/tune.ogg")]
    [InlineData("prefs", "prefs")]
    public void A_path_is_named_from_its_root(string path, string name) =>
        Assert.Equal(name, DeviceFiles.Resolve(path, _roots).ToString());

    [Theory]
    [InlineData("/etc/passwd", "'/etc/passwd' is not under a root: start it with one of persistent/, cache/, prefs/")]
    [InlineData("Persistent/save", "'Persistent/save' is not under a root: start it with one of persistent/, cache/, prefs/")]
    [InlineData("../data", "'../data' is not under a root: start it with one of persistent/, cache/, prefs/")]
    [InlineData("persistent/a/../b", "'persistent/a/../b': no '..' — name the path from its root")]
    [InlineData(@"persistent\..\b", @"'persistent\..\b': a path is '/'-separated, as persistent/<dir>/<file>")]
    [InlineData("persistent/a\0b", "'persistent/a\0b': a path is '/'-separated, as persistent/<dir>/<file>")]
    [InlineData("prefs/a", "'prefs/a': prefs is one file, the store itself")]
    public void No_path_leads_out_of_its_root(string path, string why)
    {
        Assert.Equal(why, Assert.Throws<DizirArgsException>(() => DeviceFiles.Read(path, 0, 1, ReadAs.Auto, _roots)).Message);
        Assert.Throws<DizirArgsException>(() => DeviceFiles.Write(path, [1], append: false, _roots));
        Assert.Throws<DizirArgsException>(() => DeviceFiles.Copy("cache/content", path, overwrite: true, _roots));
    }

    [Theory]
    [InlineData("persistent/Secrets")]
    [InlineData("persistent/Secrets/Device")]
    [InlineData("persistent/secrets/Device")]
    public void The_devices_secrets_are_closed(string path)
    {
        _disk.Write("data/Secrets/Device", "secret");

        string why = $"{path} belongs to the secrets of this device, which never leave it";
        Refused(why, () => DeviceFiles.List(path, 1, _roots));
        Refused(why, () => DeviceFiles.Read(path, 0, 1, ReadAs.Auto, _roots));
        Refused(why, () => DeviceFiles.Move(path, "persistent/open", overwrite: true, _roots));
        Refused("persistent/ holds the secrets of this device: copy what is beside them",
            () => DeviceFiles.Copy("persistent", "cache/all", overwrite: true, new(_disk["data"], _disk["elsewhere"], null)));
    }

    [Fact]
    public void A_link_is_shown_but_not_passed()
    {
        _disk.Write("outside/secret.txt", "secret");
        Directory.CreateSymbolicLink(_disk["data/away"], _disk["outside"]);
        File.CreateSymbolicLink(_disk["data/lost"], _disk["outside/missing"]);

        Assert.Contains("\npersistent/away\tlink, not followed\n", DeviceFiles.List("persistent", 9, _roots));
        Refused("persistent/away/secret.txt goes through a link, which may lead out of persistent",
            () => DeviceFiles.Read("persistent/away/secret.txt", 0, 9, ReadAs.Auto, _roots));
        Refused("persistent/away/new goes through a link, which may lead out of persistent",
            () => DeviceFiles.Write("persistent/away/new", [1], append: false, _roots));
        Refused("persistent/lost goes through a link, which may lead out of persistent",
            () => DeviceFiles.Write("persistent/lost", [1], append: true, _roots));

        Directory.CreateDirectory(_disk["data/tidy"]);
        Directory.Move(_disk["data/away"], _disk["data/tidy/away"]);
        Refused("persistent/tidy/ holds a link: list it, and delete what is beside it",
            () => DeviceFiles.Delete("persistent/tidy", recursive: true, _roots));
        Refused("persistent/tidy/ holds a link: copy what is beside it",
            () => DeviceFiles.Copy("persistent/tidy", "cache/tidy", overwrite: false, _roots));
        Assert.Equal(["secret.txt"], Directory.GetFiles(_disk["outside"]).Select(Path.GetFileName));
    }

    [Fact]
    public void A_file_opens_only_by_the_name_that_its_folder_lists()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux has a folder that holds more than it lists.");
        string thread = Path.GetFileName(new FileInfo("/proc/thread-self").LinkTarget!);

        Refused($"'{thread}' in persistent/{thread}/status is listed under another name",
            () => DeviceFiles.Read($"persistent/{thread}/status", 0, 9, ReadAs.Auto, new("/proc", _disk.Path, null)));
    }

    [Fact]
    public void The_preferences_and_the_roots_are_only_read()
    {
        const string ReadOnly =
            " is read-only: the game holds the preferences in memory and writes over the file. Set a key with Prefs_Set";
        Refused("prefs" + ReadOnly, () => DeviceFiles.Write("prefs", [1], append: false, _roots));
        Refused("persistent/preferences.json" + ReadOnly, () => DeviceFiles.Delete("persistent/preferences.json", false, _roots));
        Refused("persistent is a root: name a file or a folder in it", () => DeviceFiles.Delete("persistent", true, _roots));
        Refused("persistent/cache is a root: name a file or a folder in it",
            () => DeviceFiles.Move("persistent/cache", "persistent/x", false, _roots));
        Refused("prefs is no file on this platform",
            () => DeviceFiles.Read("prefs", 0, 1, ReadAs.Auto, _roots with { Prefs = null }));

        Assert.Equal("copied prefs to cache/prefs.json", DeviceFiles.Copy("prefs", "cache/prefs.json", false, _roots));
    }

    [Fact]
    public void A_listing_names_the_roots_a_file_or_a_folder()
    {
        File.SetLastWriteTimeUtc(_disk["data/cache/content/tune.ogg"], new(2025, 5, 14, 10, 0, 7, DateTimeKind.Utc));
        string tune = "cache/content/tune.ogg\t4\t2025-05-14T10:00:07Z";

        Assert.Equal(
            $"persistent/\t{_disk["data"]}\t2 files, 6 bytes\n" +
            $"cache\t{_disk["data/none"]}\tnot there\n" +
            "prefs\tno file on this platform",
            DeviceFiles.List(" ", 1, new(_disk["data"], _disk["data/none"], null)));
        Assert.Equal(tune, DeviceFiles.List("cache/content/tune.ogg", 1, _roots));
        Assert.Equal("cache/\ncache/content/", DeviceFiles.List("cache", 0, _roots));
        Assert.Equal($"cache/\ncache/content/\n{tune}", DeviceFiles.List("cache", 2, _roots));
        Refused("no cache/none", () => DeviceFiles.List("cache/none", 1, _roots));
    }

    [Fact]
    public void A_listing_stops_after_500_rows()
    {
        for (int i = 0; i < 600; i++) _disk.Write($"data/many/{i:000}", "");

        string[] rows = DeviceFiles.List("persistent/many", 1, _roots).Split('\n');
        Assert.Equal(501, rows.Length);
        Assert.StartsWith("persistent/many/498\t", rows[499]);
        Assert.Equal("... more past 500 rows: list a folder below, or a smaller depth", rows[500]);
    }

    [Theory]
    [InlineData("häh?\n", 0, 9, ReadAs.Auto, "text 0-6\nhäh?\n")]
    [InlineData("häh?\n", 2, 9, ReadAs.Auto, "hex 2-6\n00000002  a4 68 3f 0a")]
    [InlineData("häh?\n", 2, 9, ReadAs.Base64, "base64 2-6\npGg/Cg==")]
    [InlineData("0123456789abcdefg\0", 1, 17, ReadAs.Auto,
        "hex 1-18\n00000001  31 32 33 34 35 36 37 38 39 61 62 63 64 65 66 67\n00000011  00")]
    [InlineData("abc", 3, 1, ReadAs.Text, "text 3-3\n")]
    public void A_part_of_a_file_is_read_as_what_it_is(string content, long offset, int max, ReadAs readAs, string part)
    {
        _disk.Write("data/file", content);

        string answer = DeviceFiles.Read("persistent/file", offset, max, readAs, _roots);
        Assert.Equal($"{DeviceFiles.List("persistent/file", 1, _roots)}\t{part}", answer);
    }

    [Fact]
    public void A_part_that_does_not_fit_is_refused()
    {
        _disk.Write("data/file", new string('\0', 5000));

        Assert.Contains("\tbase64 0-5000\n", DeviceFiles.Read("persistent/file", 0, 9999, ReadAs.Auto, _roots));
        Refused("persistent/file is not UTF-8 text: read it as hex or base64",
            () => DeviceFiles.Read("persistent/file", 0, 1, ReadAs.Text, _roots));
        Assert.Equal("offset 5001 is outside persistent/file's 5000 bytes",
            Assert.Throws<DizirArgsException>(() => DeviceFiles.Read("persistent/file", 5001, 1, ReadAs.Auto, _roots)).Message);
        Assert.Equal("max is 1 to 262144 bytes as Hex; read a larger file in parts",
            Assert.Throws<DizirArgsException>(() => DeviceFiles.Read("persistent/file", 0, 262145, ReadAs.Hex, _roots)).Message);
    }

    [Fact]
    public void Files_and_folders_are_written_moved_and_deleted()
    {
        Assert.Equal("wrote 3 bytes: persistent/a/b/c is 3 bytes", Write("persistent/a/b/c", "one"));
        Assert.Equal("wrote 2 bytes: persistent/a/b/c is 2 bytes", Write("persistent/a/b/c", "of"));
        Assert.Equal("appended 3 bytes: persistent/a/b/c is 5 bytes", Write("persistent/a/b/c", "ten", append: true));
        Assert.Equal("made persistent/a/d/", DeviceFiles.Mkdir("persistent/a/d", _roots));
        Assert.Equal("persistent/a/d/ was there", DeviceFiles.Mkdir("persistent/a/d", _roots));

        Assert.Equal("copied persistent/a/ to cache/a/", DeviceFiles.Copy("persistent/a", "cache/a", false, _roots));
        Assert.Equal("moved cache/a/b/c to persistent/c", DeviceFiles.Move("cache/a/b/c", "persistent/c", false, _roots));
        Assert.Equal("often", File.ReadAllText(_disk["data/c"]));

        Refused("persistent/a/ is not empty (1 files): delete it recursive",
            () => DeviceFiles.Delete("persistent/a", false, _roots));
        Assert.Equal("deleted persistent/a/ (1 files)", DeviceFiles.Delete("persistent/a", true, _roots));
        Assert.Equal("deleted cache/a/b/ (0 files)", DeviceFiles.Delete("cache/a/b", false, _roots));
        Assert.Equal("deleted persistent/c (5 bytes)", DeviceFiles.Delete("persistent/c", false, _roots));
        Refused("no persistent/c", () => DeviceFiles.Delete("persistent/c", false, _roots));
    }

    [Theory]
    [InlineData("persistent/old", "persistent/new")]
    [InlineData("persistent/old", "cache/new")]
    [InlineData("persistent/old/file", "persistent/new/file")]
    [InlineData("persistent/old/file", "persistent/new")]
    [InlineData("persistent/old", "persistent/new/file")]
    public void What_is_there_is_replaced_only_when_asked(string from, string to)
    {
        _disk.Write("data/old/file", "old");
        foreach (string folder in (string[])["data/new/file", "data/cache/new/file"]) _disk.Write(folder, "new");

        Refused($"{to} is there: pass overwrite to replace it", () => DeviceFiles.Move(from, to, false, _roots));
        DeviceFiles.Copy(from, to, overwrite: true, _roots);
        DeviceFiles.Move(from, to, overwrite: true, _roots);

        string moved = DeviceFiles.Resolve(to, _roots).Full;
        Assert.Equal("old", File.ReadAllText(Directory.Exists(moved) ? Path.Combine(moved, "file") : moved));
        Assert.False(Path.Exists(DeviceFiles.Resolve(from, _roots).Full));
        Assert.Empty(Directory.GetFileSystemEntries(_disk.Path, "*.tmp", SearchOption.AllDirectories));
    }

    [Fact]
    public void A_failed_copy_leaves_what_was_there()
    {
        _disk.Write("data/old/file", "old");
        _disk.Write("data/new/file", "new");
        using (File.Open(_disk["data/old/file"], FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.ThrowsAny<IOException>(() => DeviceFiles.Copy("persistent/old", "persistent/new", true, _roots));

        Assert.Equal("new", File.ReadAllText(_disk["data/new/file"]));
        Assert.Empty(Directory.GetFileSystemEntries(_disk.Path, "*.tmp", SearchOption.AllDirectories));
    }

    [Theory]
    [InlineData("persistent/a", "persistent/a", "persistent/a is persistent/a or inside it")]
    [InlineData("persistent/a", "persistent/a/b/c", "persistent/a/b/c is persistent/a or inside it")]
    [InlineData("persistent/a/b", "persistent/a", "persistent/a/b is inside persistent/a")]
    [InlineData("persistent/cache/content", "cache/content", "cache/content is persistent/cache/content or inside it")]
    public void Nothing_is_put_into_itself(string from, string to, string why)
    {
        Directory.CreateDirectory(_disk["data/a/b"]);
        Refused(why, () => DeviceFiles.Copy(from, to, overwrite: true, _roots));
    }

    static void Refused(string why, Action act) => Assert.Equal(why, Assert.Throws<DizirRefusal>(act).Message);

    string Write(string path, string text, bool append = false) =>
        DeviceFiles.Write(path, Encoding.UTF8.GetBytes(text), append, _roots);
}
