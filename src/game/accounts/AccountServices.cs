using Lanternloft.GameRules;
using Lanternloft.Services;

namespace Lanternloft.Accounts;

/// <summary>What the game server knows of whichever account is connected.</summary>
public sealed class AccountServices(CloudSync cloudSync, GameServerApi api)
{
    AscensionBestTimeStore? _bestTimes;

    /// <returns>Null without an account. Ask each time: a change of account starts a new store.</returns>
    public AscensionBestTimeStore? GetAscensionBestTimeStore()
    {
        if (!cloudSync.TryGetConnectedMid(out Mid mid)) return null;
        return _bestTimes?.Mid == mid ? _bestTimes : _bestTimes = new AscensionBestTimeStore(api, mid);
    }
}

/// <summary>One account's best times, as the server last told them. All grades of a level share one record.</summary>
public sealed class AscensionBestTimeStore(GameServerApi api, Mid mid)
{
    readonly Dictionary<NonogramMainLevel, AscensionRecord> _records = [];

    public Mid Mid => mid;

    public static bool ShowsTopBadge(byte percentile) => percentile is >= 1 and <= 10;

    /// <summary>Never asks the server.</summary>
    public bool TryGetRecord(NonogramMainLevel level, out AscensionRecord record) => _records.TryGetValue(level, out record);

    public async Task<AscensionRecord?> GetRecordAsync(NonogramMainLevel level)
    {
        if (TryGetRecord(level, out AscensionRecord known)) return known;
        return await api.GetAscensionAsync(mid, level) is { } record ? _records[level] = record : null;
    }

    /// <returns>The percentile of the player's best time.</returns>
    public async Task<byte?> SubmitReportAsync(NonogramGradedLv lv, Second timeSec)
    {
        var level = (NonogramMainLevel)lv;
        if (await api.UpsertAscensionAsync(mid, level, timeSec) is not { Record: var record }) return null;

        _records[level] = record;
        return record.Percentile;
    }
}
