using Lanternloft.Accounts;
using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

public enum DataManagement_EventCode : uint
{
    ConnectWithSocial = 0x926f27d,
    ConnectWithGuest = 0x447a72d,
    ManualSave = 0x384d7901,
    ManualLoad = 0x60a644b6,
}

/// <summary>Connects the game to an account, and saves to it or loads from it by hand. It opens only where there is a server.</summary>
public sealed partial class DataManagementPopup : Component, IEventHandler<DataManagement_EventCode>
{
    /// <summary>So that a quick server still leaves the player sure that something was done.</summary>
    const float LeastWorkSeconds = 1;

    [TemplateField] StateMaster _socialButton = null!, _guestButton = null!;
    [TemplateField] CloudButton _socialWork = null!, _guestWork = null!;
    [TemplateField] LText _descText = null!, _socialUserName = null!, _lastSyncTime = null!;
    [TemplateField] SceneObject _bottomGroup = null!;

    [Inject] CloudSync _cloudSync;
    [Inject] SaveGovernor _governor;
    [Inject] GamePref _gamePref;
    [Inject] Noticer _noticer;

    public enum Connection { Connected, Disconnected }

    SocialService Social => _cloudSync.Social.Platform;

    public void OnEvent(EngineObject sender, DataManagement_EventCode eventCode)
    {
        CloudButton button = ((Component)sender).SceneObject.Get<CloudButton>()!;
        if (button.IsWorking) return;

        if (eventCode != DataManagement_EventCode.ManualSave && !_cloudSync.IsIdle())
        {
            Tell(TK(Lines.Common.Noti_TryLater));
            return;
        }

        switch (eventCode)
        {
            case DataManagement_EventCode.ConnectWithSocial when ConnectedSocialName() is null:
                _cloudSync.FetchSocialDataWithAuth();
                break;
            case DataManagement_EventCode.ConnectWithGuest when !_cloudSync.IsConnected():
                MintGuestAsync().Forget();
                break;
            case DataManagement_EventCode.ManualSave:
                WorkAsync(button, SaveAsync).Forget();
                break;
            case DataManagement_EventCode.ManualLoad:
                WorkAsync(button, LoadAsync).Forget();
                break;
        }
    }

    protected override void OnStart()
    {
        _socialButton.SceneObject.SetActive(Social.IsAuthenticated() || Social.CanAttemptAuth());
        Refresh();
    }

    protected override void OnUpdate() => Refresh();

    static int StateOf(bool isConnected) => (int)(isConnected ? Connection.Connected : Connection.Disconnected);

    static Lines.DataManagement DescriptionOf(CloudSync.Standing stand) => stand switch
    {
        CloudSync.Standing.Unread => Lines.DataManagement.Desc_Unread,
        CloudSync.Standing.KeptNewer => Lines.DataManagement.Desc_KeptNewer,
        CloudSync.Standing.KeptUnreadable => Lines.DataManagement.Alert_Unreadable,
        _ => Lines.DataManagement.Desc_Connected,
    };

    void Refresh()
    {
        bool isConnected = _cloudSync.IsConnected();
        _descText.SetText(TK(isConnected ? DescriptionOf(_cloudSync.Stand) : Lines.DataManagement.Desc));

        string? name = ConnectedSocialName();
        _socialButton.SetState(StateOf(name is not null));
        _socialUserName.SetGOActive(name is not null);
        if (name is not null) _socialUserName.SetTextVar(name);

        if (Social.IsAuthenticated()) _guestButton.SceneObject.SetActive(false);
        _guestButton.SetState(StateOf(isConnected));
        _socialWork.IsWorking = _guestWork.IsWorking = _cloudSync.IsBusy();

        _bottomGroup.SetActive(isConnected);
        bool hasSynced = _gamePref.LastSync.TryGet(out StandardTime time);
        _lastSyncTime.SetGOActive(hasSynced);
        if (hasSynced) _lastSyncTime.SetTextVar(time);
    }

    string? ConnectedSocialName() =>
        Social.IsAuthenticated(out string id, out string? name) && _cloudSync.TryGetConnectedMid(out Mid mid)
        && _cloudSync.Social.Link.CheckTarget(id, mid) ? name : null;

    async Task MintGuestAsync()
    {
        if (!await _cloudSync.MintGuestAccountAsync()) Tell(TK(Lines.Common.Noti_TryLater));
    }

    async Task WorkAsync(CloudButton button, Func<Task> work)
    {
        using Undo working = button.Work();
        await Wait.Seconds(LeastWorkSeconds, Lifetime);
        await work();
    }

    async Task SaveAsync()
    {
        bool isSaved = await _governor.ManualSaveToRemoteAsync();
        Tell(isSaved ? TK(Lines.DataManagement.Noti_Saved) : TK(Lines.Common.Noti_TryLater));
    }

    async Task LoadAsync()
    {
        SaveGovernor.ManualLoad result = SaveGovernor.ManualLoad.Failed;
        if (!_cloudSync.TryGetConnectedMid(out Mid mid)) L.E("Not connected.");
        else if (await _cloudSync.Api.GetDataAsync(mid) is { } data) result = _governor.ManualLoadFromRemote(mid, data);

        if (result == SaveGovernor.ManualLoad.NeedsAppUpdate) Tell(TK(Lines.DataManagement.Noti_NotCompatible));
        else if (result == SaveGovernor.ManualLoad.Failed) Tell(TK(Lines.Common.Noti_TryLater));
    }

    void Tell(TextKey notice)
    {
        if (this.IsAlive()) _noticer.Show(notice, Noticer.BelowThePopupY);
    }
}
