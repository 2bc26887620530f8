using Lanternloft.Trials;

namespace Lanternloft.Tests.Features;

/// <summary>A share of the trial that goes through a year.</summary>
public sealed class OrgelYearTests
{
    [Fact]
    public void The_music_box_opens_on_every_day_around_the_end_of_a_month() =>
        Assert.Equal("", MusicBoxScreenTrial.Open(new(2025, 2, 26), days: 6));
}
