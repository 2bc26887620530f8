using Lanternloft.Accounts;
using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>Gets the code that carries this game to another device.</summary>
public sealed class DataExportDelegate(UserData userData, CloudSync cloudSync, CloudSyncCodeStore codeStore)
    : ILanternCodeDisplayDelegate
{
    public Second CodeAliveDuration => new(CloudSyncCodeStore.CodeExpireSeconds);

    public bool TryGetCachedCode(out LanternCode code, out StandardTime aliveUntil)
    {
        (code, aliveUntil) = (default, default);
        return TryGetMid(out Mid mid) && codeStore.TryGetCachedCode(mid, out code, out aliveUntil);
    }

    public async Task<(LanternCode Code, StandardTime AliveUntil)?> RequestCodeAsync()
    {
        SyncCodeOutcome outcome = await DoRequestCodeAsync();
        codeStore.LastIssue = outcome.Issue;
        FA.Log("SyncCode_Request", "Outcome", (int)outcome.Issue);
        return outcome.Code;
    }

    async Task<SyncCodeOutcome> DoRequestCodeAsync() =>
        !TryGetMid(out Mid mid) ? new(SyncCodeIssue.NotConnected)
        : !cloudSync.MayExport ? new(SyncCodeIssue.NotExportable)
        : await codeStore.RequestCodeAsync(mid, userData.Flat());

    bool TryGetMid(out Mid mid)
    {
        bool isConnected = cloudSync.TryGetConnectedMid(out mid);
        if (!isConnected) L.E("Trying to get code without connected mid.");
        return isConnected;
    }
}
