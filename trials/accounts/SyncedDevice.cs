using Lanternloft.Accounts;
using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Trials;

/// <summary>
/// One machine with the game's real cloud sync and save governor, and nothing else of the game. Its player's progress is a set
/// of marks, kept as board skins, so that each piece can be followed from copy to copy.
/// </summary>
sealed class SyncedDevice : ISaveGovernorDelegate
{
    readonly TransientPref _prefs = new();
    readonly TransientSaveSlot _disk = new();
    readonly FlakyLine _line;
    SaveFlag _flag = new();
    CloudSync? _sync;
    SaveGovernor? _governor;
    (TaskCompletionSource<bool?> Answer, UserData Remote)? _question;
    bool _wantsReload;

    // What the player has and never gave up; and what they gave up of the cloud's, when they last kept the local copy.
    ulong _owned, _renounced;

    /// <param name="onUploaded">Gets the marks of an upload that the server took, and those that were given up.</param>
    public SyncedDevice(ICloudSaveApi server, List<Parcel> underWay, Action<ulong, ulong> onUploaded) =>
        _line = new FlakyLine(server, underWay, data =>
        {
            ulong renounced = _renounced;
            return () => onUploaded(MarksOf(UserData.Unflat(data)), renounced);
        });

    public bool IsRunning => _sync is not null;

    public bool IsAsking => _question is not null;

    public bool IsAtHome => _governor?.NotAvailable(warn: false) == false;

    public CloudSync Sync => _sync ?? throw new InvalidOperationException("The device is not running.");

    public ulong Marks => MarksOf(Sync.Local);

    /// <summary>Marks that have vanished from this device without the player's choice.</summary>
    public ulong Lost => IsRunning ? _owned & ~Marks : 0;

    public static ulong MarksOf(UserData player) => player.NonogramSkinInven.Flat();

    public void ShowTitle()
    {
        var mids = new MidStore(_prefs.Str("mid"));
        var social = new SocialAccount(
            new(new SocialPlatform_Unsupported(), new(_prefs.Str("reports"))), new(_line, mids, new(_prefs.Str("link"))));
        (_flag, _renounced) = (new(), 0);
        _sync = new CloudSync(_line, social, mids, new(_prefs), _disk.LoadOrNewb(), _disk);
        _owned = Marks;
        _sync.FetchRemoteData();
    }

    public void EnterHome()
    {
        if (_governor is not null) return;

        Sync.TakeRemoteIfAhead();
        _governor = new SaveGovernor(_flag, Sync, _disk, this);
    }

    public void Tick()
    {
        if (_wantsReload) (_governor, _wantsReload) = (new SaveGovernor(_flag, Sync, _disk, this), false);
        _governor?.Tick();
    }

    public void Earn(int mark)
    {
        Sync.Local.NonogramSkinInven.TryAdd((NonogramSkinKey)mark);
        _owned |= Marks;
        _flag.SetDirty();
    }

    public void Choose(bool keepsLocal)
    {
        var (answer, remote) = _question!.Value;
        _question = null;
        if (keepsLocal) _renounced = MarksOf(remote) & ~Marks;
        else _owned = MarksOf(remote);
        answer.SetResult(keepsLocal);
    }

    public Task<bool> SaveByHandAsync() => _governor!.ManualSaveToRemoteAsync();

    public async Task LoadByHandAsync()
    {
        SaveGovernor governor = _governor!;
        if (Sync.IsIdle() && Sync.TryGetConnectedMid(out Mid mid) && await Sync.DownloadAsync() is { } data)
            governor.ManualLoadFromRemote(mid, data);
    }

    /// <summary>Enters a code that the other device shows, whose player says yes. Two copies that have parted are left to them.</summary>
    public async Task TakeOverFromAsync(SyncedDevice other)
    {
        SaveGovernor governor = _governor!;
        other.Sync.TryGetConnectedMid(out Mid mid);
        var (result, code) = await other._line.GenerateSyncCodeAsync(mid, other.Sync.Local.Flat());
        if (!result.IsSuccess() || await _line.KnockAsync(code) is not (HttpResult.Success, var pictures)) return;

        await other._line.AnswerKnockAsync(mid, pictures, admits: true);
        if (await _line.SyncWithCodeAsync(code) is not (_, var found, { } data)) return;

        if (!governor.NotAvailable(warn: false) && governor.ConnectToOtherAccount(found, data).Entry == SyncCodeEntry.Taken)
            _owned = Marks;
    }

    /// <summary>Whatever has not been saved is gone, and requests that have set out travel on.</summary>
    public void Kill()
    {
        _governor?.Dispose();
        _sync?.Dispose();
        (_governor, _sync, _question, _wantsReload) = (null, null, null, false);
    }

    Task<bool?> ISaveGovernorDelegate.PromptUserDataSelectorAsync(UserData localUserData, UserData remoteUserData) =>
        (_question = (new(), remoteUserData)).Value.Answer.Task;

    void ISaveGovernorDelegate.ReserveReloadScene() => _wantsReload = true;

    Task<bool> ISaveGovernorDelegate.NoticeDiskFullAsync() => Task.FromResult(true);

    Task<bool> ISaveGovernorDelegate.NoticeUnsavedAsync() => Task.FromResult(true);

    Task<bool> ISaveGovernorDelegate.NoticeRefusedAsync() => Task.FromResult(true);
}
