using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class RebakeTests : IDisposable
{
    readonly TestBake _bake = new TestBake(new Note.Step()).Write("a/Tea.note", "green").Write("b/Cup.note", "blue Tea");

    public RebakeTests() => Assert.Equal(2, _bake.Bake());

    public void Dispose() => _bake.Dispose();

    [Fact]
    public void Only_what_changed_is_remade_and_rewritten()
    {
        var cupWritten = File.GetLastWriteTimeUtc(_bake.BundleOf("Cup"));
        Assert.Equal(0, _bake.Bake());

        Assert.Equal(1, _bake.Write("a/Tea.note", "black").Bake());

        Assert.Equal("black", _bake.Load<Note>("Cup").Others[0]!.Text);
        Assert.Equal(cupWritten, File.GetLastWriteTimeUtc(_bake.BundleOf("Cup")));
    }

    [Fact]
    public void Changed_code_remakes_everything()
    {
        _bake.CodeVersion = "2";

        Assert.Equal(2, _bake.Bake());
    }

    [Fact]
    public void What_a_deleted_source_made_is_removed()
    {
        string bundle = _bake.BundleOf("Cup");
        File.Delete(Path.Combine(_bake.Sources, "b/Cup.note"));

        Assert.Equal(0, _bake.Bake());

        Assert.False(File.Exists(bundle));
        Assert.Throws<KeyNotFoundException>(() => _bake.BundleOf("Cup"));
        Assert.Single(Directory.GetFiles(Path.Combine(_bake.Baked, ".bake/jobs")));
        Assert.Single(Directory.GetFiles(Path.Combine(_bake.Baked, ".bake/payloads")));
    }

    [Fact]
    public void A_reference_of_an_unchanged_source_is_checked_again()
    {
        File.Delete(Path.Combine(_bake.Sources, "a/Tea.note"));

        Assert.Equal(["b/Cup.note:1: There is no Note 'Tea'."], _bake.Problems());
    }

    [Fact]
    public void A_failed_bake_keeps_the_last_good_one_and_fails_again()
    {
        _bake.Write("a/Tea.note", "broken").Write("b/Cup.note", "red Tea");

        Assert.Single(_bake.Problems());
        Assert.Single(_bake.Problems());
        Assert.Equal("blue", _bake.Load<Note>("Cup").Text);
    }

    [Fact]
    public void Any_file_that_was_cut_off_or_lost_is_made_again()
    {
        var good = Outputs();
        foreach (string path in Directory.GetFiles(_bake.Baked, "*", SearchOption.AllDirectories))
        {
            File.WriteAllBytes(path, File.ReadAllBytes(path)[..(int)(new FileInfo(path).Length / 2)]);
            File.Delete(good.Keys.First(output => output != path));
            File.WriteAllText(Path.Combine(_bake.Baked, "aa/0000.bundle.tmp"), "left behind");

            _bake.Bake();

            Assert.Equal(good, Outputs());
        }
    }

    [Fact]
    public void A_kept_result_that_went_bad_never_reaches_a_bundle()
    {
        string payload = Directory.GetFiles(Path.Combine(_bake.Baked, ".bake/payloads"))[0];
        File.WriteAllBytes(payload, new byte[new FileInfo(payload).Length]);
        Directory.Delete(Path.Combine(_bake.Baked, "aa"), recursive: true);

        Assert.Throws<IOException>(() => _bake.Bake());

        Assert.Equal(1, _bake.Bake());
        Assert.Equal("green", _bake.Load<Note>("Cup").Others[0]!.Text);
    }

    [Fact]
    public void A_result_that_cannot_be_kept_fails_the_bake_with_the_files_own_error()
    {
        string kept = Directory.GetFiles(Path.Combine(_bake.Baked, ".bake/jobs"))[0];
        File.Delete(kept);
        Directory.CreateDirectory(kept);
        _bake.CodeVersion = "2";

        Assert.True(SafeFile.IsFileError(Assert.ThrowsAny<Exception>(() => _bake.Bake())));
    }

    [Fact]
    public void A_folder_with_other_peoples_files_is_not_baked_into()
    {
        using var home = new TempFolder();
        string letter = home.Write("letter.txt", "Dear cat");

        Assert.Throws<IOException>(() => new Bakery(_bake.Sources, home.Path) { Steps = [] }.Bake());
        Assert.True(File.Exists(letter));
    }

    [Fact]
    public async Task Two_bakers_at_once_do_the_work_once()
    {
        _bake.CodeVersion = "2";

        int[] jobsRun = await Task.WhenAll(Task.Run(_bake.Bake), Task.Run(_bake.Bake));

        Assert.Equal([0, 2], jobsRun.Order());
    }

    Dictionary<string, string> Outputs() => Directory.GetFiles(Path.Combine(_bake.Baked, "aa"))
        .ToDictionary(path => path, path => Convert.ToHexString(File.ReadAllBytes(path)));
}
