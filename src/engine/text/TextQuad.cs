namespace Lanternloft.Engine;

/// <summary>One glyph: where it is drawn, in pixels from the pivot, and where it lies in the font's texture.</summary>
public readonly record struct TextQuad(RectF Area, RectF Uv, Color32 Color)
{
    public TextVertex TopLeft => new(new(Area.X, Area.YMax), new(Uv.X, Uv.YMax), Color);
    public TextVertex TopRight => new(Area.Max, Uv.Max, Color);
    public TextVertex BottomRight => new(new(Area.XMax, Area.Y), new(Uv.XMax, Uv.Y), Color);
    public TextVertex BottomLeft => new(Area.Min, Uv.Min, Color);
}

public readonly record struct TextVertex(Vector2 Position, Vector2 Uv, Color32 Color);

/// <param name="FirstChar">An index into the text as it was given, tags included.</param>
public readonly record struct TextLine(int FirstChar, float Top, float Height);

/// <param name="Cursor">The character's left edge at the top of its line.</param>
public readonly record struct TextChar(Vector2 Cursor, float Width);
