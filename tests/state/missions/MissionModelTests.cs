using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class MissionModelTests
{
    static readonly MissionKey _main = MissionKey.First(CatType.Rock), _side = MissionKey.First(CatType.Holiday);

    readonly MissionResultRepo _results = MissionResultRepo.Newb();

    [Fact]
    public void Only_main_missions_raise_the_tower()
    {
        _results.SetMissionCompleted(new(CatType.Rock, MissionSubIndex._1));
        _results.SetMissionCompleted(_side);
        Assert.Equal((3, 3), (_results.TotalCompletedMissionCount, _results.TowerLevel));

        _results.SetAllCompleted();
        Assert.Equal((145, 110), (_results.TotalCompletedMissionCount, _results.TowerLevel));
        Assert.False(_results.TryGetNextMissionToStart(out _) || _results.TryGetNextMissionFor(CatType.Normal, out _));
    }

    [Fact]
    public void Completing_a_mission_again_takes_nothing_back_but_forcing_does()
    {
        using var log = new LogCapture();
        _results.ForceProceedTo(CatType.Rock, 2);

        _results.SetMissionCompleted(_main);
        Assert.Equal(3, _results.TowerLevel);
        log.AssertOnly("Mission already completed: Rock:0");

        _results.ForceSetMissionCompleteCount(CatType.Rock, 1);
        Assert.Equal(2, _results.TowerLevel);
    }

    [Fact]
    public void Main_missions_are_completed_and_offered_in_their_order()
    {
        _results.CompleteUntil(MissionKey.First(CatType.Nerd));

        Assert.True(_results.TryGetNextMissionToStart(out MissionKey next));
        Assert.Equal(("Normal:3", 7), (next.ToString(), _results.TowerLevel));
    }

    [Fact]
    public void Each_track_keeps_its_own_mission()
    {
        using var log = new LogCapture();
        var tracks = new MissionProgressHub(new(), new());
        tracks.SetInProgress(_main);

        tracks.SetToNotInProgress(_side);
        log.AssertOnly("진행 중인 미션이 없습니다.");
        Assert.True(tracks.IsInProgress(_main) && !tracks.IsTrackBusy(_side));

        tracks.SetToNotInProgress(MissionKey.MainFirst);
        Assert.Contains("Normal:0, Rock:0", log.Messages[1]);
        Assert.Throws<InvalidOperationException>(() => tracks.Main.ForceGetMissionKey());
    }
}
