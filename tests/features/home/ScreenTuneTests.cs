using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class ScreenTuneTests
{
    [Theory]
    [InlineData(Address.PencilStorePopup, "PencilStore")]
    [InlineData(Address.DevLetter, "DevLetter")]
    [InlineData(Address.InviteLobbyPopup, "FriendInvite")]
    public void A_screen_plays_its_own_tune_until_it_closes(Address screen, string tune)
    {
        using var stage = new SettingsStage();
        stage.Open(screen);
        Assert.Equal(BgmKeyUtils.HashBgmKey(tune), BgmPlayer.Playing.Key);

        stage.Walk("key Escape", $"gone {screen}");
        Assert.NotEqual(BgmKeyUtils.HashBgmKey(tune), BgmPlayer.Playing.Key);
    }
}
