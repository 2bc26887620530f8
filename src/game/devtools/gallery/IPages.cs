namespace Lanternloft.Devtools;

/// <summary>
/// Named things to look at, one at a time: in a <see cref="PageBrowser"/>, or as files through <see cref="PagePictures"/>.
/// </summary>
public interface IPages
{
    IReadOnlyList<string> Names { get; }

    /// <summary>Builds a page below an empty rectangle of the size of a screen. The caller destroys it again.</summary>
    void Show(string name, RectNode page);
}
