namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class WindowPlaceTests : IDisposable
{
    static readonly WindowPlace _screen = new(1920, 30, 1280, 690);

    [Theory]
    [InlineData("one that fits stays", 2000, 100, 500, 600, 2000, 100, 500, 600)]
    [InlineData("one on a screen that is gone", -900, 2000, 500, 600, 1920, 120, 500, 600)]
    [InlineData("one that is too large", 2000, 0, 4000, 2000, 1920, 30, 1280, 690)]
    [InlineData("one that has to grow", 2000, 200, 300, 500, 2000, 120, 400, 600)]
    public void A_window_comes_back_inside_the_screen(
        string _, int x, int y, int width, int height, int newX, int newY, int newWidth, int newHeight) =>
        Assert.Equal(
            new WindowPlace(newX, newY, newWidth, newHeight, WindowForm.Maximised),
            new WindowPlace(x, y, width, height, WindowForm.Maximised).Inside(_screen, least: new(400, 600)));

    [Fact]
    public void A_place_outlasts_the_run_and_a_damaged_one_counts_as_none()
    {
        var place = new WindowPlace(-1300, 20, 700, 900, WindowForm.FullScreen | WindowForm.Maximised);
        place.Store();
        Assert.Equal(place, WindowPlace.Stored);

        foreach (string damaged in (string[])["", "20 20 700", "20 20 700 0 0", "20 20 700 900 0 0", "a b c d e"])
        {
            PrefStore.Set(WindowPlace.Key, damaged);
            Assert.Null(WindowPlace.Stored);
        }
    }

    public void Dispose() => PrefStore.Delete(WindowPlace.Key);
}
