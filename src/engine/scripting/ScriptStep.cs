namespace Lanternloft.Engine;

/// <param name="Frame">How many frames of the script come before it.</param>
readonly record struct ScriptStep(int Frame, Action<IScriptTarget> Play);

/// <summary>What a script can do to a running engine.</summary>
interface IScriptTarget
{
    void Post(InputEvent input);

    void Resize(Vector2 size);

    void SetFocus(bool hasFocus);

    /// <summary>Writes the coming frame as a PNG.</summary>
    void Capture(string path);

    void Quit();
}
