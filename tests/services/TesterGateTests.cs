using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Tests.Services;

[Collection(typeof(SharedState))]
public class TesterGateTests
{
    [Theory]
    [InlineData(CandyCheck.State.State4, true, 20, true, true)]
    [InlineData(CandyCheck.State.State4, true, 19, false, true)]
    [InlineData(CandyCheck.State.State4, false, 20, false, true)]
    [InlineData(CandyCheck.State.State2, true, 20, false, false)]
    public void Unfinished_features_open_only_for_testers(
        CandyCheck.State device, bool switchedOn, int level, bool world, bool editing)
    {
        using var folder = new TempFolder();
        using var open = Folders.Open(folder.Path);
        UserData user = UserData.Newb(new GameDate(1500));
        user.MissionResult.CompleteUntil(MainMissionOrderTable.Get((MainMissionIndex)(level - 2)));
        CandyCheck.SetCachedState(device);
        if (switchedOn) LanternWorldAccess.SetCandyOn(true);

        Assert.Equal((world, editing), (LanternWorldAccess.IsOpen(user), TowerEditAccess.IsOn));
    }
}
