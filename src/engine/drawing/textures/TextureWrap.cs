namespace Lanternloft.Engine;

public enum TextureWrap : byte { Clamp, Repeat, Mirror }
