using Lanternloft.Wire;

namespace Lanternloft.Server;

/// <summary>
/// Keeps one save for each account. A device is admitted to an account by creating it, by a proven sign-in or by a sync code,
/// and nothing is read or written for any other.
/// </summary>
sealed class AccountService(Database database, SocialCheck vouches, TimeProvider time) : IService
{
    const int LongestSocialId = 128;

    // The game counts from the arrival of the code, a little later than the server.
    readonly ShortCodes<Transfer> _codes = new(TimeSpan.FromSeconds(Protocol.SyncCodeSeconds + 5), time);

    public string Setting => "accountServer";

    public string Root => "a";

    public string Schema => AccountTables.Schema;

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapRecord(Protocol.CreateAccount, CreateAccountAsync);
        routes.MapRecord(Protocol.CreateGuestAccount, CreateGuestAccountAsync);
        routes.MapRecord(Protocol.GetAccount, GetAccountAsync);
        routes.MapRecord(Protocol.GetData, GetDataAsync);
        routes.MapRecord(Protocol.UpdateData, UpdateDataAsync);
        routes.MapRecord(Protocol.LinkSocial, request => LinkAsync(request, onlyIfFree: false));
        routes.MapRecord(Protocol.LinkSocialIfFree, request => LinkAsync(request, onlyIfFree: true));
        routes.MapRecord(Protocol.GenerateSyncCode, GenerateSyncCodeAsync);
        routes.MapRecord(Protocol.SyncWithCode, SyncWithCodeAsync);
    }

    Task<Answer> CreateAccountAsync(Request request)
    {
        var (social, save) = (ReadSocial(request.Body), StoredSave.Read(request.Body));
        return AsPlayerAsync(request, social, sql =>
        {
            if (sql.AccountOf(social) is not null) return new(StatusCodes.Status409Conflict);

            long mid = sql.CreateAccount(save, request.Device);
            sql.Link(social, mid);
            return Answer.Of(body => body.Add((ulong)mid));
        });
    }

    async Task<Answer> CreateGuestAccountAsync(Request request)
    {
        var save = StoredSave.Read(request.Body);
        if (!request.Body.Finish()) return Answer.Rejected;

        long mid = await database.RunAsync(sql => sql.CreateAccount(save, request.Device));
        return Answer.Of(body => body.Add((ulong)mid));
    }

    Task<Answer> GetAccountAsync(Request request)
    {
        SocialId social = ReadSocial(request.Body);
        return AsPlayerAsync(request, social, sql =>
            sql.AccountOf(social) is { } mid ? Welcome(sql, request, mid, sql.SaveOf(mid)) : Answer.Nothing);
    }

    Task<Answer> GetDataAsync(Request request)
    {
        long mid = request.Body.ReadMid();
        return database.AsReaderAsync(request, mid, sql => Answer.Of(body => body.AddBlob(sql.SaveOf(mid))));
    }

    Task<Answer> UpdateDataAsync(Request request)
    {
        var (mid, save) = (request.Body.ReadMid(), StoredSave.Read(request.Body));
        return database.AsMemberAsync(request, mid, sql =>
        {
            if (request.Replaces is { } seen && seen != sql.StampOf(mid)) return new(StatusCodes.Status412PreconditionFailed);

            sql.ReplaceSave(mid, save);
            return Answer.Done;
        });
    }

    Task<Answer> LinkAsync(Request request, bool onlyIfFree)
    {
        var (social, mid) = (ReadSocial(request.Body), request.Body.ReadMid());
        return AsPlayerAsync(request, social, sql =>
        {
            // The game tries a link again for ever after any other failure.
            if (!sql.IsAdmitted(mid, request.Device)) return Answer.Rejected;
            if (onlyIfFree && sql.AccountOf(social) is { } holder) return Answer.Of(body => body.Add((ulong)holder).Add(false));

            sql.Link(social, mid);
            return onlyIfFree ? Answer.Of(body => body.Add((ulong)mid).Add(true)) : Answer.Done;
        });
    }

    // The save goes with the code and not into the account, where it could cover what another device has uploaded.
    Task<Answer> GenerateSyncCodeAsync(Request request)
    {
        var (mid, save) = (request.Body.ReadMid(), StoredSave.Read(request.Body));
        return database.AsMemberAsync(request, mid, _ => _codes.Issue(mid, new(mid, save.Packed)) is { } code
            ? Answer.Of(body => body.Add(code))
            : new(StatusCodes.Status503ServiceUnavailable));
    }

    async Task<Answer> SyncWithCodeAsync(Request request)
    {
        uint code = request.Body.ReadU32();
        if (!request.Body.Finish()) return Answer.Rejected;
        if (!_codes.TryRedeem(code, request.Sender, out Transfer? found)) return new(StatusCodes.Status429TooManyRequests);

        return found is null ? Answer.Nothing : await database.RunAsync(sql => Welcome(sql, request, found.Mid, found.Save));
    }

    /// <summary>Does the work for a whole record whose sender has proven to own the social id.</summary>
    async Task<Answer> AsPlayerAsync(Request request, SocialId social, Func<Sql, Answer> work) =>
        request.Body.Finish() && Enum.IsDefined(social.Type) && social.Id.Length is > 0 and <= LongestSocialId
        && await vouches(social, request.SocialProof)
            ? await database.RunAsync(work)
            : Answer.Rejected;

    static Answer Welcome(Sql sql, Request request, long mid, Blob save)
    {
        sql.Admit(mid, request.Device);
        return Answer.Of(body => body.Add((ulong)mid).AddBlob(save));
    }

    static SocialId ReadSocial(DataReader body) => new((SocialType)body.ReadByte(), body.ReadString());

    sealed record Transfer(long Mid, Blob Save);
}
