using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Features;

sealed class DevLetterTelly(UserData user)
{
    DateTime _openTime;

    bool IsClaimed => user.FlagList.HasReceivedDevLetterReward();

    public void PopupOpen()
    {
        _openTime = Chrono.LocalNow();
        FA.Begin("DevLetter_PopupOpen").Gold(user).CatCount(user).NonogramNormalLevel(user).NonogramHardLevel(user)
            .MissionCompleteCount(user).Add("RewardClaimed", IsClaimed).Log();
    }

    public void PopupClosed() => FA.Begin("DevLetter_PopupClosed")
        .Add("RewardClaimed", IsClaimed).Add("ElapsedTime", (long)(Chrono.LocalNow() - _openTime).TotalSeconds).Log();
}
