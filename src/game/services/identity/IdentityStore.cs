using Lanternloft.State;

namespace Lanternloft.Services;

/// <summary>The records that tie this installation to one player.</summary>
/// <param name="fakeSocialId">What a fake games service answers, for those who must never sign in to the real one.</param>
// TODO: add Mids ("muNQfmT5"), Link ("GyEu5T") and AchievementReports ("bQ3tWz"), also to Delete, once their classes exist.
public sealed class IdentityStore(
    IPref prefs, ISaveSlot save, string? fakeSocialId = null, bool incognito = false, FakeAsks? asks = null)
{
    const string SaveFile = "UserData.bin", IncognitoSuffix = "i";

    public InquiryReplyKey ReplyKey { get; } = new(prefs);

    public ISaveSlot Save => save;

    public string? FakeSocialId => fakeSocialId;

    public bool IsIncognito => incognito;

    /// <summary>They stand in for the system's own questions.</summary>
    public FakeAsks? Asks => asks;

    public static IdentityStore Real() => new(Pref.Instance, FileSlot(SaveFile));

    public static IdentityStore Incognito(string fakeSocialId)
    {
        var prefs = new Pref(IncognitoSuffix);
        return new(prefs, FileSlot($"UserDataIncognito.{fakeSocialId}.bin"), fakeSocialId, incognito: true, new FakeAsks(prefs));
    }

    /// <summary>One whose save lies in memory.</summary>
    public static IdentityStore Transient(IPref prefs) => new(prefs, new TransientSaveSlot());

    public static bool PlayerSaveOnDisk() => FileSlot(SaveFile).OnDisk;

    public void Delete()
    {
        ReplyKey.Delete();
        Save.Delete();
        Asks?.Delete();
    }

    static FileSaveSlot FileSlot(string name) => FileSaveSlot.At(Path.Combine(Folders.Data, name));
}
