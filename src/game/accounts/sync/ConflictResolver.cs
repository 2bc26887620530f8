using Lanternloft.State;

namespace Lanternloft.Accounts;

/// <summary>
/// Decides between the local copy and a cloud copy. Those of one player are compared by their progress; between the towers of
/// two players only a person can choose. It changes neither.
/// </summary>
public static class ConflictResolver
{
    public enum Verdict : byte { KeepLocal, TakeRemote, Diverged }

    /// <param name="remote">Null when the cloud copy is unreadable or from a newer build; it must then be left alone.</param>
    public static Verdict Resolve(UserData local, byte[] remoteBytes, out UserData? remote)
    {
        remote = null;
        if (UserData.IsFromNewerBuild(remoteBytes)) return Verdict.KeepLocal;
        if (!UserData.TryUnflat(remoteBytes, out remote))
        {
            L.E("Failed to parse remote user data.");
            return Verdict.KeepLocal;
        }

        if (remote.PlayId != local.PlayId && (local.HasTower || remote.HasTower))
            return !local.HasTower ? Verdict.TakeRemote : remote.HasTower ? Verdict.Diverged : Verdict.KeepLocal;

        if (!remote.HasProgressBeyond(local)) return Verdict.KeepLocal;
        return local.HasProgressBeyond(remote) ? Verdict.Diverged : Verdict.TakeRemote;
    }
}
