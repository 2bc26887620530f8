using Lanternloft.Trials;

namespace Lanternloft.Tests.State;

public sealed class KilledWriterTests
{
    [Fact]
    public void A_killed_writer_always_leaves_its_last_finished_save_or_a_newer_one()
    {
        var report = new StringWriter();
        Assert.True(new KilledWriterTrial().Run(["210"], report), report.ToString());
    }
}
