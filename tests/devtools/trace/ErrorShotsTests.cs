/*
 * Checks when ErrorShots asks for a picture: Log decides from message, stack, kind and time, and
 * Take hands the request out once.
 */
using Lanternloft.Devtools;

namespace Lanternloft.Tests.Devtools;

public sealed class ErrorShotsTests
{
    readonly ErrorShots _shots = new();

    [Theory]
    [InlineData("Room 12 is gone.", LogKind.Error, 9, false)]      // the same but for its number
    [InlineData("Cat is gone.", LogKind.Exception, 4, false)]      // too soon
    [InlineData("Cat is gone.", LogKind.Exception, 5, true)]
    [InlineData("Cat is gone.", LogKind.Warning, 9, false)]
    public void A_new_kind_of_error_gets_a_picture_if_the_last_is_a_while_ago(
        string message, LogKind kind, double at, bool shoots)
    {
        _shots.Log("Room 3 is gone.", "here\nthere", LogKind.Error, now: 0);
        // The first Take uses the request up, so the last assertion is about the second log alone.
        Assert.True(_shots.Take() && !_shots.Take());

        // The stacks share their first line; the differing second one does not make the Room 12
        // error new.
        _shots.Log(message, "here\nelsewhere", kind, at);

        Assert.Equal(shoots, _shots.Take());
    }

    [Fact]
    public void A_run_gets_fifty_pictures_at_most()
    {
        int taken = 0;
        for (char kind = 'a'; kind < 'a' + 60; kind++)
        {
            // The messages come 5 apart, the gap that was enough above, so it is the cap that
            // turns the last ten down.
            _shots.Log($"{kind}", "", LogKind.Error, now: kind * 5);
            if (_shots.Take()) taken++;
        }

        Assert.Equal(50, taken);
    }
}
