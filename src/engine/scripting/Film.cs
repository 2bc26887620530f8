namespace Lanternloft.Engine;

/// <summary>Takes a picture every few frames, whatever the script does meanwhile, to show what lies between captures.</summary>
sealed class Film(string name, int framesApart)
{
    int _frames, _pictures;

    /// <summary>Ask once a frame.</summary>
    /// <returns>The file for the coming frame, or null to let it pass.</returns>
    public string? NextFile() => _frames++ % framesApart == 0 ? $"{name}-{_pictures++:D4}.png" : null;
}
