using Lanternloft.Accounts;
using Lanternloft.App;
using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Follows another device's code to its account. The home is then built anew.</summary>
public sealed class DataImportDelegate(
    SaveGovernor governor, CloudSync cloudSync, CloudSyncCodeStore codeStore, InterruptionBarrier barrier, ModalOpener modals)
    : ILanternCodeInputDelegate
{
    public async Task<(bool Accepted, object? Payload, TextKey Error)> ProcessAsync(LanternCode code)
    {
        cloudSync.TryGetConnectedMid(out Mid ownMid);
        (SyncCodeEntry entry, Mid codeMid, byte? newerVersion) = await EnterAsync(code);
        codeStore.LastEntry = (entry, codeMid, newerVersion);

        FABuilder report = FA.Begin("SyncCode_Enter").Add("Outcome", (int)entry);
        if (ownMid.IsValid()) report.Add("Mid", ownMid.Str());
        if (codeMid.IsValid()) report.Add("CodeMid", codeMid.Str());
        if (newerVersion is { } version) report.Add("SchemaVersion", version);
        report.Log();

        TextKey error = ErrorOf(entry);
        return (error == default, null, error);
    }

    static TextKey ErrorOf(SyncCodeEntry entry) => entry switch
    {
        SyncCodeEntry.Taken or SyncCodeEntry.KeptLocal or SyncCodeEntry.KeptUnreadable => default,
        SyncCodeEntry.NewerBuild => TK(Lines.DataManagement.Noti_NotCompatible),
        SyncCodeEntry.UnknownCode => TK(Lines.FriendInvite.FriendCode_Error_InvalidCode),
        SyncCodeEntry.NetworkError => TK(Lines.Common.Noti_CheckConnectivity),
        SyncCodeEntry.ServerError or SyncCodeEntry.Rejected or SyncCodeEntry.Busy => TK(Lines.Common.Noti_TryLater),
        _ => throw new ArgumentOutOfRangeException(nameof(entry), entry, "A code cannot end this way."),
    };

    async Task<(SyncCodeEntry, Mid, byte?)> EnterAsync(LanternCode code)
    {
        (HttpResult result, Mid mid, byte[]? data) = await cloudSync.Api.SyncWithCodeAsync(code);
        (SyncCodeEntry entry, byte? newerVersion) = result switch
        {
            HttpResult.Success => Connect(mid, data),
            HttpResult.NoContent => (SyncCodeEntry.UnknownCode, null),
            HttpResult.NetworkError => (SyncCodeEntry.NetworkError, null),
            HttpResult.ClientRejected => (SyncCodeEntry.Rejected, null),
            _ => (SyncCodeEntry.ServerError, null),
        };
        return (entry, mid, newerVersion);
    }

    (SyncCodeEntry, byte?) Connect(Mid mid, byte[]? data)
    {
        if (data is null)
        {
            L.E("SyncWithCodeAsync reported success without a payload.");
            return (SyncCodeEntry.ServerError, null);
        }
        if (governor.NotAvailable(warn: true))
        {
            L.E("SaveGovernor is not available.");
            return (SyncCodeEntry.Busy, null);
        }

        // The reload must not begin before it is known whether the player has to be told something first.
        using Hold noReloadYet = barrier.Scoped();
        (SyncCodeEntry Entry, byte? NewerVersion) outcome = governor.ConnectToOtherAccount(mid, data);
        if (outcome.Entry == SyncCodeEntry.KeptUnreadable) TellUnreadableAsync().Forget();
        return outcome;
    }

    async Task TellUnreadableAsync()
    {
        using (barrier.Scoped()) await modals.PromptAsync(ModalForm.Alert(TK(Lines.DataManagement.Alert_Unreadable)).HideNo());
    }
}
