using Lanternloft.Wire;

namespace Lanternloft.Server;

/// <summary>The door through which every service reaches an account by its member id.</summary>
static class Membership
{
    /// <summary>SQLite's numbers are signed.</summary>
    public static long ReadMid(this DataReader body) => (long)body.ReadU64();

    /// <summary>Does the work if the record, now read to its end, was whole, and its sender is admitted to the account.</summary>
    public static async Task<Answer> AsMemberAsync(this Database database, Request request, long mid, Func<Sql, Answer> work) =>
        request.Body.Finish()
            ? await database.RunAsync(sql => sql.IsAdmitted(mid, request.Device) ? work(sql) : Answer.Stranger)
            : Answer.Rejected;
}
