using Lanternloft.Trials;

namespace Lanternloft.Tests.Desktop;

public sealed class KilledProgramTests
{
    [Fact]
    public void The_real_program_starts_again_after_each_of_a_few_kills()
    {
        var report = new StringWriter();
        Assert.True(new KillsTrial().Run(["2"], report), report.ToString());
    }
}
