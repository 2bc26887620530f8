using System.Text;

namespace Lanternloft.Devtools;

/// <summary>Reads and changes the files of this device, within the roots of <see cref="DeviceFiles"/>.</summary>
public sealed class FileCommands(IPref pref)
{
    static FileRoots Roots => FileRoots.Device();

    [Dizir("Files", "List Roots", NoSave = true)]
    public string Files_List(string path = "", int depth = 16) => Io(() => DeviceFiles.List(path, depth, Roots));

    [Dizir("Files", "Read", NoSave = true)]
    public string Files_Read(string path, long offset = 0, int max = 65536, ReadAs @as = ReadAs.Auto) => Io(() =>
    {
        // What was set since the last save is only in memory.
        if (DeviceFiles.Resolve(path, Roots).Root == FileRoot.Prefs) pref.Save();
        return DeviceFiles.Read(path, offset, max, @as, Roots);
    });

    [Dizir("Files", "Write", NoSave = true, Agent = false)]
    public string Files_Write(string path, string content, bool base64 = false, bool append = false)
    {
        byte[] bytes = base64 ? FromBase64(content) : Encoding.UTF8.GetBytes(content);
        return Io(() => DeviceFiles.Write(path, bytes, append, Roots));
    }

    [Dizir("Files", "Make Folder", NoSave = true, Agent = false)]
    public string Files_Mkdir(string path) => Io(() => DeviceFiles.Mkdir(path, Roots));

    [Dizir("Files", "Delete", NoSave = true, Agent = false)]
    public string Files_Delete(string path, bool recursive = false) => Io(() => DeviceFiles.Delete(path, recursive, Roots));

    [Dizir("Files", "Copy", NoSave = true, Agent = false)]
    public string Files_Copy(string from, string to, bool overwrite = false) =>
        Io(() => DeviceFiles.Copy(from, to, overwrite, Roots));

    [Dizir("Files", "Move", NoSave = true, Agent = false)]
    public string Files_Move(string from, string to, bool overwrite = false) =>
        Io(() => DeviceFiles.Move(from, to, overwrite, Roots));

    static byte[] FromBase64(string content)
    {
        try
        {
            return Convert.FromBase64String(content);
        }
        catch (FormatException)
        {
            throw new DizirArgsException("content is not base64");
        }
    }

    static string Io(Func<string> work)
    {
        try
        {
            return work();
        }
        catch (Exception error) when (SafeFile.IsFileError(error))
        {
            throw new DizirRefusal(error.Message);
        }
    }
}
