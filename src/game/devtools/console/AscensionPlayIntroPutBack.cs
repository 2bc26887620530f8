using System.Text.Json;
using Lanternloft.App;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Devtools;

/// <summary>
/// Remembers what a replay of the ascension's introduction changes, and puts it back afterwards, in a later launch if need be.
/// </summary>
public sealed class AscensionPlayIntroPutBack(
    UserPref userPref, UserData userData, ITransactor transactor, PencilMode pencilMode, GameEventBus gameEventBus)
{
    const int ByteBits = 8;

    AscensionOnboarding Stage => userData.Ascension.Onboarding;

    /// <summary>Stored at once, so that a crash during the replay loses nothing.</summary>
    public void Take()
    {
        AscensionPicks picks = pencilMode.Picks;
        int bits = (int)picks.Flags | picks.Normal.Val() << ByteBits | picks.Hard.Val() << 2 * ByteBits;
        userPref.AscensionPlayIntroPutBack.Value = PlainJson.Write(new Taken { Picks = bits, Stage = Stage });
        userPref.AscensionPlayIntroPutBack.Flush();
    }

    /// <summary>Waits while the replay still owes its last part. If it is cancelled, all stays pending.</summary>
    /// <returns>Whether it was put back.</returns>
    public async Task<bool> PutBackAsync(CancellationToken cancellation)
    {
        while (Stage == AscensionOnboarding.Intro03Owed)
        {
            if (cancellation.IsCancellationRequested) return false;
            await Wait.Frame(CancellationToken.None);
        }
        PutBackNow();
        return true;
    }

    public void PutBackNow()
    {
        string stored = userPref.AscensionPlayIntroPutBack.Value;
        if (stored is "") return;

        if (Read(stored) is { } taken) PutBack(taken);
        userPref.AscensionPlayIntroPutBack.Delete();
    }

    static AscensionGrade Grade(int bits) =>
        (AscensionGrade)(byte)bits is var grade && grade.IsActive() && grade <= AscensionGrade.G3 ? grade : AscensionGrade.G1;

    static Taken? Read(string stored)
    {
        try
        {
            return PlainJson.Read<Taken>(stored);
        }
        catch (JsonException error)
        {
            L.E($"What the replay of the introduction had changed cannot be read, and stays as it is: {error.Message}");
            return null;
        }
    }

    void PutBack(Taken taken)
    {
        NonogramMainTrack before = pencilMode.SelectedTrack;
        pencilMode.Picks = new(
            (AscensionPickFlags)(byte)taken.Picks, Grade(taken.Picks >> ByteBits), Grade(taken.Picks >> 2 * ByteBits));
        if (pencilMode.SelectedTrack != before) gameEventBus.OnNonogramTrackChanged?.Invoke(pencilMode.SelectedTrack);
        gameEventBus.OnNonogramAscensionChanged?.Invoke();
        transactor.ExecuteAscensionOnboarding(taken.Stage);
    }

    sealed class Taken
    {
        public int Picks;
        public AscensionOnboarding Stage;
    }

    /// <summary>Goes on with what a reload or a restart has interrupted.</summary>
    public sealed class OnHomeEntry : IHomeEntryResume
    {
        public void Resume(DiContainer di)
        {
            if (di.Resolve<UserPref>().AscensionPlayIntroPutBack.Value is "") return;

            di.Instantiate<AscensionPlayIntroPutBack>().PutBackAsync(di.Resolve<ScopeCancellation>().Token).Forget();
        }
    }
}
