using System.Globalization;

namespace Lanternloft.Devtools;

/// <summary>The stored settings, by their keys. The game starts anew after a change, as it remembers what it has read.</summary>
public sealed class PrefCommands(IPref pref)
{
    [Dizir("Prefs", "Dump", NoSave = true)]
    public string Prefs_Dump() => UserDataConsole.Prefs();

    [Dizir("Prefs", "Get", NoSave = true)]
    public string Prefs_Get(string key)
    {
        RefuseUnknown(key);
        return $"{key}: int {pref.Get(key, 0)}, string \"{pref.Get(key, "")}\"";
    }

    [Dizir("Prefs", "Set", NoSave = true, Relaunch = true, Agent = false)]
    public string Prefs_Set(string key, string value, bool asInt = false)
    {
        if (!asInt) pref.Set(key, value);
        else if (int.TryParse(value, CultureInfo.InvariantCulture, out int number)) pref.Set(key, number);
        else throw new DizirArgsException($"'{value}' is no int");

        pref.Save();
        return asInt ? $"{key} set to {value}" : $"{key} set to \"{value}\"";
    }

    [Dizir("Prefs", "Delete", NoSave = true, Relaunch = true, Agent = false)]
    public string Prefs_Delete(string key)
    {
        RefuseUnknown(key);
        pref.Delete(key);
        pref.Save();
        return $"{key} deleted";
    }

    void RefuseUnknown(string key)
    {
        if (!pref.HasKey(key)) throw new DizirRefusal($"no pref '{key}'");
    }
}
