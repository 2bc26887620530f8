using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class RosterTests
{
    [Theory]
    [InlineData(RosterEnds.Wrap, 3, 0, -1, true, 2)]
    [InlineData(RosterEnds.Wrap, 3, 0, 4, true, 1)]
    [InlineData(RosterEnds.Wrap, 1, 0, 1, false, 0)]
    [InlineData(RosterEnds.Stop, 3, 2, 1, false, 3)]
    [InlineData(RosterEnds.Stop, 3, 0, -1, false, -1)]
    [InlineData(RosterEnds.Stop, 1, 0, 0, true, 0)]
    public void A_roster_wraps_or_stops_at_its_ends(RosterEnds ends, int count, int index, int delta, bool canStep, int indexAt)
    {
        var roster = new Roster<int>(new int[count], index, ends);

        Assert.Equal((canStep, indexAt), (roster.CanStep(delta), roster.IndexAt(delta)));
    }

    [Fact]
    public void A_call_to_action_is_nudged_only_when_a_known_value_changes()
    {
        CtaNudge<int> nudge = default;

        Assert.Equal([false, false, true], [nudge.Step(3), nudge.Step(3), nudge.Step(0)]);
    }
}
