namespace Lanternloft.Baker;

/// <summary>Lets bakers take turns. The system drops a lock with its process, so a killed baker blocks nobody.</summary>
static class FileLock
{
    const int RetryMilliseconds = 100;

    public static FileStream WaitFor(string path)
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
                Thread.Sleep(RetryMilliseconds);
#pragma warning restore RS0030
            }
        }
    }
}
