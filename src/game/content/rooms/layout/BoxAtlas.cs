namespace Lanternloft.Content;

/// <summary>
/// A room's texture. All rooms at their finest would take more memory than the rest of the game together, so only the few that
/// were last looked at closely have their sharp picture. The others have a plain one, of half its width and height.
/// </summary>
public sealed class BoxAtlas
{
    /// <summary>How fine the plain picture is at least.</summary>
    public const float PlainPixelsPerUnit = 60;

    public const int MostSharp = 6;

    static readonly List<BoxAtlas> _sharp = [];

    readonly byte[] _plainPicture, _sharpPicture;
    int _wantedInFrame;

    // Frames are counted anew in the next run, and rooms outlast it with their bundles.
    static BoxAtlas() => FrameLoop.Stopped += static () => _sharp.ForEach(static atlas => atlas._wantedInFrame = short.MinValue);

    /// <summary>Both pictures are given as <see cref="Texture.Write"/> stores them.</summary>
    public BoxAtlas(string name, byte[] plainPicture, byte[] sharpPicture)
    {
        (_plainPicture, _sharpPicture) = (plainPicture, sharpPicture);
        Texture = Texture.Read(new AssetReader(name, plainPicture));
        Texture.Name = $"{name}-premult";
        Texture.Upload(dropPixels: true);
    }

    public Texture Texture { get; }

    /// <summary>Has a worker unpack the sharp picture into the same texture. Asking in every frame costs nothing.</summary>
    public void Sharpen()
    {
        _wantedInFrame = Clocks.Frame;
        if (_sharp.Contains(this) || !TryMakeRoom()) return;

        _sharp.Add(this);
        Texture.Refill(_sharpPicture);
    }

    internal void Write(AssetWriter writer)
    {
        writer.WriteArray<byte>(_plainPicture);
        writer.WriteArray<byte>(_sharpPicture);
    }

    internal static BoxAtlas Read(AssetReader reader) => new(reader.Name, reader.ReadArray<byte>(), reader.ReadArray<byte>());

    // Rooms that are in sight together must not take turns.
    static bool TryMakeRoom()
    {
        if (_sharp.Count < MostSharp) return true;

        BoxAtlas oldest = _sharp[0];
        foreach (BoxAtlas atlas in _sharp)
            if (atlas._wantedInFrame < oldest._wantedInFrame) oldest = atlas;
        if (Clocks.Frame - oldest._wantedInFrame is 0 or 1) return false;

        _sharp.Remove(oldest);
        oldest.Texture.Refill(oldest._plainPicture);
        return true;
    }
}
