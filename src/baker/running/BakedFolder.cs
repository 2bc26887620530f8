namespace Lanternloft.Baker;

/// <summary>
/// The folder that the game reads, held by one baker at a time. Its ledger says what it was baked from. The ledger is removed
/// before the first change and written after the last, so a bake that was killed never counts as done.
/// </summary>
sealed class BakedFolder : IDisposable
{
    const string NotesFolder = ".bake";
    const int LockRetryMilliseconds = 100;

    readonly string _root;
    readonly FileStream _lock;

    public BakedFolder(string root)
    {
        _root = Directory.CreateDirectory(root).FullName;
        if (Directory.GetFileSystemEntries(_root) is [_, ..] && !Directory.Exists(Notes))
            throw new IOException($"The folder '{root}' holds files that were not baked, and baking would delete them.");

        Directory.CreateDirectory(JobsFolder);
        _lock = WaitForLock(Path.Combine(Notes, "lock"));
    }

    public string JobsFolder => Path.Combine(Notes, "jobs");

    string Notes => Path.Combine(_root, NotesFolder);

    string LedgerPath => Path.Combine(Notes, "ledger");

    /// <param name="recipe">Stands for the code and the list of jobs.</param>
    public bool IsCurrent(string recipe, SourceTree sources)
    {
        using var ledger = SealedFile.Open(LedgerPath);
        return ledger?.ReadString() == recipe
            && sources.AreUnchanged(ledger.ReadPairs())
            && ledger.ReadPairs().SequenceEqual(StampFiles());
    }

    public void Update(IReadOnlyList<BakedFile> files, string recipe, IEnumerable<KeyValuePair<string, string>> inputs)
    {
        File.Delete(LedgerPath);

        // The catalogue comes last in the list, so a game that starts meanwhile finds every bundle that it names.
        foreach (var file in files) WriteIfChanged(Path.Combine(_root, file.Path), file.Bytes);
        foreach (string stale in new SourceTree(_root).Find("", "").Except(files.Select(file => file.Path)))
            Remove(Path.Combine(_root, stale));

        SealedFile.Write(LedgerPath, ledger =>
        {
            ledger.Write(recipe);
            ledger.WritePairs([.. inputs.Distinct()]);
            ledger.WritePairs([.. StampFiles()]);
        });
    }

    public void Dispose() => _lock.Dispose();

    IEnumerable<KeyValuePair<string, string>> StampFiles()
    {
        var tree = new SourceTree(_root);
        return tree.Find("", "").Select(path => KeyValuePair.Create(path, tree.Stamp(path)));
    }

    static void WriteIfChanged(string path, byte[] bytes)
    {
        bool isSame = File.Exists(path) && new FileInfo(path).Length == bytes.Length
            && File.ReadAllBytes(path).SequenceEqual(bytes);
        if (!isSame) SafeFile.Write(path, bytes);
    }

    // The notes keep the root from ever being empty.
    static void Remove(string file)
    {
        File.Delete(file);
        for (var folder = Directory.GetParent(file)!; folder.GetFileSystemInfos() is []; folder = folder.Parent!)
            folder.Delete();
    }

    static FileStream WaitForLock(string path)
    {
        while (true)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            }
            catch (IOException error) when (Folders.IsHeldByAnother(error))
            {
#pragma warning disable RS0030 // The baker has no frame to block.
                Thread.Sleep(LockRetryMilliseconds);
#pragma warning restore RS0030
            }
        }
    }
}
