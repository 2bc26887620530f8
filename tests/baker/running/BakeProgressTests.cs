using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class BakeProgressTests
{
    [Fact]
    public void Progress_follows_the_pictures_and_tells_what_a_slow_job_does()
    {
        using var folder = new TempFolder();
        BakeJob picture = new("art/cafe", _ => { }) { IsArt = true }, template = new("templates/Shop.xml", _ => { });
        var sound = new BakeContext(new SourceTree(folder.Path), "sound") { Status = "3 of 64 sounds are rendered" };
        var progress = new BakeProgress();
        Assert.Equal("Baking: 0 %.", $"{progress}");

        progress.Plan([picture, picture, template, template]);
        progress.CountDone(template);
        progress.Begin(sound);
        Assert.Equal("Baking: 0 %; 3 of 64 sounds are rendered.", $"{progress}");

        progress.End(sound);
        progress.CountDone(picture);
        Assert.Equal("Baking: 50 %.", $"{progress}");
    }
}
