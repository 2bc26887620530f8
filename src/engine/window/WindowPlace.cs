using System.Globalization;

namespace Lanternloft.Engine;

[Flags]
enum WindowForm { Normal = 0, Maximised = 1, FullScreen = 2 }

/// <summary>Where the player has the window, in the system's points over all screens.</summary>
/// <param name="Form">The rest says where the window is in its <see cref="WindowForm.Normal"/> form.</param>
readonly record struct WindowPlace(int X, int Y, int Width, int Height, WindowForm Form = WindowForm.Normal)
{
    public const string Key = "engine.window";

    /// <summary>Where it was at the end of the last run, if that is known.</summary>
    public static WindowPlace? Stored
    {
        get
        {
            string[] words = PrefStore.Get(Key, "").Split(' ');
            int?[] numbers = [.. words.Select(word => int.TryParse(word, out int number) ? number : (int?)null)];
            return numbers is [{ } x, { } y, > 0 and { } width, > 0 and { } height, { } form]
                ? new(x, y, width, height, (WindowForm)form)
                : null;
        }
    }

    public void Store() =>
        PrefStore.Set(Key, string.Create(CultureInfo.InvariantCulture, $"{X} {Y} {Width} {Height} {(int)Form}"));

    /// <summary>As near to this place as lies wholly inside that part of the screens, and no larger than it.</summary>
    public WindowPlace Inside(WindowPlace free)
    {
        int width = Math.Min(Width, free.Width), height = Math.Min(Height, free.Height);
        return this with
        {
            X = Math.Clamp(X, free.X, free.X + free.Width - width),
            Y = Math.Clamp(Y, free.Y, free.Y + free.Height - height),
            Width = width,
            Height = height,
        };
    }
}
