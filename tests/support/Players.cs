using Lanternloft.GameSetup;
using Lanternloft.State;

namespace Lanternloft.Tests;

static class Players
{
    /// <summary>The save that these steps of the populator leave, such as "StoryAt 12; GoldAt 500".</summary>
    public static UserData At(string steps) => Populator.Newb(GameDate.Today()).Apply(steps).User;
}
