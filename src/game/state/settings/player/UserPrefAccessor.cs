namespace Lanternloft.State;

/// <summary>Makes cells whose keys begin with a player's id, so that several players share the device's one store.</summary>
public readonly struct UserPrefAccessor(IPref pref, PlayId playId)
{
    readonly string _prefix = $"{playId.Str()}:";

    /// <summary>For a throw-away player, in memory only.</summary>
    public static UserPrefAccessor Transient() => new(new TransientPref(), PlayIdUtils.Random());

    public string K(string key) => _prefix + key;

    public PrefBool Bool(string subKey, bool defaultValue = false) => pref.Bool(K(subKey), defaultValue);
    public PrefS32 S32(string subKey, int defaultValue = 0) => pref.S32(K(subKey), defaultValue);
    public PrefU32 U32(string subKey, uint defaultValue = 0) => pref.U32(K(subKey), defaultValue);
    public PrefU64 U64(string subKey) => pref.U64(K(subKey));
    public PrefStr Str(string subKey) => pref.Str(K(subKey));
    public PrefTime Time(string subKey, StandardTime defaultValue) => pref.Time(K(subKey), defaultValue);
    public PrefListU32 ListU32(string subKey) => pref.ListU32(K(subKey));

    public PrefEnum<T> Enum<T>(string subKey, T defaultValue = default, IReadOnlyList<T>? known = null) where T : struct, Enum =>
        pref.Enum(K(subKey), defaultValue, known);

    public void DeleteIfAny(string subKey)
    {
        if (pref.HasKey(K(subKey))) pref.Delete(K(subKey));
    }
}
