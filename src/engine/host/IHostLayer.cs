using SkiaSharp;

namespace Lanternloft.Engine;

/// <summary>A picture of the program that lies over the game, such as the launch picture or a stand-in for an ad.</summary>
public interface IHostLayer
{
    /// <summary>While true, no game frame runs and presses go to this layer. The game then sees one long gap.</summary>
    bool HoldsGame { get; }

    /// <returns>Whether the picture has changed and must be drawn again.</returns>
    bool Update(double realStep);

    /// <summary>Fills the kept picture, which is clear and as large as the window. The canvas has y pointing down.</summary>
    void Draw(SKCanvas canvas, Vector2 size);

    /// <param name="at">In the pixels of the canvas, so from the top left.</param>
    void Press(Vector2 at);
}
