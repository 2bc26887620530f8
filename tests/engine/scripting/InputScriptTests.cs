namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public class InputScriptTests
{
    [Theory]
    [InlineData("0 click 10 20", "0: 0 Began 10 80 | 4: 0 Ended 10 80")]
    [InlineData("0.5 drag 0 0 50% 100% 0.033", "30: 0 Began 0 100 | 31: 0 Moved 50 50 | 32: 0 Moved 100 0 | 33: 0 Ended 100 0")]
    [InlineData("0 touch 2 down 5 5 \n +0.1 touch 2 up 5 5  # lifted", "0: 2 Began 5 95 | 6: 2 Ended 5 95")]
    [InlineData("0 resize 50 50 \n 0 down 100% 10 \n +0.05 focus off", "0: 0 Began 50 40 | 3: 0 Cancelled 50 40")]
    [InlineData("0.5 wheel -2 \n 1 key escape", "30: wheel -2 | 60: back")]
    public void A_script_feeds_the_input_in_its_frames(string script, string expected)
    {
        using var stage = new Stage(200, 100);
        var seen = new List<string>();
        FrameLoop.Prepend(GetType(), FramePhase.Update, () =>
        {
            int frame = Clocks.Frame - 1;
            seen.AddRange(RawInput.Contacts.Where(touch => touch.Phase != TouchPhase.Stationary)
                .Select(touch => $"{frame}: {touch.Id} {touch.Phase} {touch.Position.X} {touch.Position.Y}"));
            if (RawInput.Wheel.Y != 0) seen.Add($"{frame}: wheel {RawInput.Wheel.Y}");
            if (RawInput.BackPressed) seen.Add($"{frame}: back");
        });

        stage.Play(script);

        Assert.Equal(expected, string.Join(" | ", seen));
    }

    [Theory]
    [InlineData("-1 quit", "'-1' is no time")]
    [InlineData("1 clik 1 2", "one of: click, drag")]
    [InlineData("1", "one of: click, drag")]
    [InlineData("1 drag 1 2", "Write 'drag X Y X Y SECONDS'")]
    [InlineData("1 move 1 NaN", "'NaN' is no number")]
    [InlineData("key A left", "Write 'key NAME' or 'key NAME down|up'")]
    [InlineData("1 key 7", "'7' is no key")]
    [InlineData("1 resize 0 10", "'0' is no whole number from 1")]
    public void A_wrong_line_is_named(string line, string reason)
    {
        var error = Assert.Throws<FormatException>(() => InputScript.Parse($"# a walk\n\n{line}", "walk.txt"));

        Assert.StartsWith("walk.txt:3: ", error.Message);
        Assert.Contains(reason, error.Message);
    }
}
