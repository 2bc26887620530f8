namespace Lanternloft.Downloads;

/// <summary>
/// Frees sharpened atlases that are too many to keep, once the last of the objects that draw from one has gone. Its sprites stay
/// good: it is read again, sharp, when it is next drawn.
/// </summary>
public static class FilledAtlases
{
    static readonly Dictionary<Texture, int> _users = [];

    static FilledAtlases() => FrameLoop.Stopped += _users.Clear;

    /// <summary>Until the user is destroyed.</summary>
    public static void Use(EngineObject user, Texture atlas)
    {
        _users[atlas] = _users.GetValueOrDefault(atlas) + 1;
        user.Destroyed += _ => Leave(atlas);
    }

    /// <summary>For one that was loaded, and then found no user.</summary>
    public static void FreeUnused(Texture atlas)
    {
        // The small one that still waits for its sharper picture would wait in vain.
        if (!_users.ContainsKey(atlas) && !atlas.IsReadable) atlas.GiveBack();
    }

    static void Leave(Texture atlas)
    {
        int others = _users.GetValueOrDefault(atlas) - 1;
        if (others > 0)
        {
            _users[atlas] = others;
            return;
        }

        _users.Remove(atlas);
        FreeUnused(atlas);
    }
}
