namespace Lanternloft.Engine;

public enum TextureFilter : byte { Point, Bilinear }
