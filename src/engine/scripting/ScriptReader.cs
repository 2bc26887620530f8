using System.Globalization;

namespace Lanternloft.Engine;

/// <summary>Reads the lines of an <see cref="InputScript"/>: a time, a command and its arguments.</summary>
sealed class ScriptReader(string name)
{
    const int TapFrames = 3;

    static readonly string[] _usages =
    [
        "click X Y", "move X Y", "down X Y", "up X Y", "drag X Y X Y SECONDS", "wheel NOTCHES", "touch FINGER down|move|up X Y",
        "key NAME [down|up]", "resize WIDTH HEIGHT", "focus on|off", "capture FILE", "quit",
    ];

    readonly List<ScriptStep> _steps = [];
    int _lineNumber;
    int _frame;

    public List<ScriptStep> Read(string text)
    {
        foreach (string line in text.Split('\n'))
        {
            _lineNumber++;
            string[] words = line.Split('#')[0].Split(default(char[]), StringSplitOptions.RemoveEmptyEntries);
            if (words is []) continue;

            _frame = Frames(words[0]) + (words[0][0] == '+' ? _frame : 0);
            ReadCommand(words[1..]);
        }
        return _steps;
    }

    void ReadCommand(string[] words)
    {
        switch (words)
        {
            case ["click", var x, var y]:
                Press(Place(x, y), Place(x, y), TapFrames);
                break;
            case ["drag", var x, var y, var toX, var toY, var seconds]:
                Press(Place(x, y), Place(toX, toY), Math.Max(1, Frames(seconds)));
                break;
            case ["move" or "down" or "up", var x, var y]:
                Post(Enum.Parse<InputKind>("Mouse" + words[0], ignoreCase: true), Place(x, y));
                break;
            case ["touch", var finger, "move" or "down" or "up", var x, var y]:
                Post(Enum.Parse<InputKind>("Touch" + words[2], ignoreCase: true), Place(x, y), Whole(finger, most: 10));
                break;
            case ["wheel", var notches]:
                Post(new InputEvent(InputKind.Wheel, new Vector2(0, Number(notches))));
                break;
            case ["key", var key, "down" or "up"]:
                Post(new InputEvent(words[2] == "down" ? InputKind.KeyDown : InputKind.KeyUp, Id: (int)KeyNamed(key)));
                break;
            case ["key", var key]:
                ReadCommand(["key", key, "down"]);
                _frame += TapFrames;
                ReadCommand(["key", key, "up"]);
                break;
            case ["resize", var width, var height]:
                var size = new Vector2(Whole(width, GameWindow.LongestSide), Whole(height, GameWindow.LongestSide));
                Add(session => session.Window.Resize(size));
                break;
            case ["focus", "on" or "off"]:
                Add(session => session.SetFocus(words[1] == "on"));
                break;
            case ["capture", _, ..]:
                Add(_ => ScreenCapture.SaveLastFrame(string.Join(' ', words[1..])), followsFrame: true);
                break;
            case ["quit"]:
                Add(session => session.AskToQuit(), followsFrame: true);
                break;
            default:
                string? usage = _usages.FirstOrDefault(usage => usage.Split(' ')[0] == words.FirstOrDefault());
                throw Wrong(usage is null ? $"After the time comes one of: {string.Join(", ", _usages)}." : $"Write '{usage}'.");
        }
    }

    void Press(Func<Vector2> from, Func<Vector2> to, int frames)
    {
        Post(InputKind.MouseDown, from);
        for (int done = 1; done <= frames; done++)
        {
            float share = (float)done / frames;
            _frame++;
            Post(InputKind.MouseMove, () => from() + (to() - from()) * share);
        }
        _frame++;
        Post(InputKind.MouseUp, to);
    }

    void Post(InputKind kind, Func<Vector2> place, int id = 0) => Add(session => session.Post(new InputEvent(kind, place(), id)));

    void Post(InputEvent input) => Add(session => session.Post(input));

    void Add(Action<HostSession> play, bool followsFrame = false) => _steps.Add(new ScriptStep(_frame, followsFrame, play));

    /// <summary>Worked out when it is played, since the window may have another size by then.</summary>
    Func<Vector2> Place(string x, string y)
    {
        var (across, down) = (Distance(x), Distance(y));
        return () => GameWindow.Flip(new Vector2(across(GameWindow.Size.X), down(GameWindow.Size.Y)));
    }

    Func<float, float> Distance(string word)
    {
        float number = Number(word.TrimEnd('%'));
        return word.EndsWith('%') ? side => side * number / 100 : _ => number;
    }

    int Frames(string seconds) => Number(seconds) is >= 0 and < 1e6f and var time
        ? (int)Math.Round(time / InputScript.FrameTime)
        : throw Wrong($"'{seconds}' is no time in seconds.");

    int Whole(string word, int most) =>
        int.TryParse(word, CultureInfo.InvariantCulture, out int number) && number >= 1 && number <= most
            ? number
            : throw Wrong($"'{word}' is no whole number from 1 to {most}.");

    float Number(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number
            : throw Wrong($"'{word}' is no number.");

    Key KeyNamed(string word) => char.IsLetter(word[0]) && Enum.TryParse(word, ignoreCase: true, out Key key)
        ? key
        : throw Wrong($"'{word}' is no key; try a name such as Escape, Enter, Left, A or Digit1.");

    FormatException Wrong(string why) => new($"{name}:{_lineNumber}: {why}");
}
