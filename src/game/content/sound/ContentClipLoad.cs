using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Content;

/// <summary>A clip on its way. The load owns it: disposing destroys the clip.</summary>
public interface IClipLoad : IDisposable
{
    bool TryGetClip([NotNullWhen(true)] out AudioClip? clip);
}

/// <summary>
/// Loads a content file as a streamed clip. A file that is missing or unreadable is logged once and gives none.
/// </summary>
public sealed class ContentClipLoad : IClipLoad
{
    static readonly HashSet<(string Folder, ContentFile File)> _reported = [];

    AudioClip? _clip;
    bool _stopped;

    // TODO: resolve through the content store, recheck what it refuses and wait for files to land, once the store exists.
    public ContentClipLoad(ContentFile file) => LoadAsync(file).Forget();

    /// <summary>The load has ended, and no clip will come.</summary>
    public bool HasFailed { get; private set; }

    public bool TryGetClip([NotNullWhen(true)] out AudioClip? clip) => (clip = _clip) is not null;

    public void Dispose()
    {
        _clip?.DestroyNow();
        (_clip, _stopped) = (null, true);
    }

    async Task LoadAsync(ContentFile file)
    {
        try
        {
            if (!ShippedContent.TryResolve(file, out string? address)) throw new FileNotFoundException("The file is missing.");

            _clip = await AudioClip.LoadAsync(address, streamed: true) ?? throw new IOException("It is not Ogg Vorbis.");
            if (_stopped) Dispose();
        }
        catch (Exception error) when (SafeFile.IsFileError(error))
        {
            HasFailed = true;
            if (_reported.Add((Folders.Assets, file))) L.E($"Load failed - file={file}, error={error.Message}");
        }
    }
}
