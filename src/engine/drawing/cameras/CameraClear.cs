namespace Lanternloft.Engine;

/// <summary>What a camera does to its viewport before it draws.</summary>
public enum CameraClear : byte { Color, None }
