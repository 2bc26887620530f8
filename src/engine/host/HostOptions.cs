namespace Lanternloft.Engine;

/// <summary>What the program decides before the engine starts. The running engine's are <see cref="EngineHost.Options"/>.</summary>
public sealed record HostOptions
{
    public required string DataFolder { get; init; }

    /// <summary>Without one, the cache lies inside the data folder.</summary>
    public string? CacheFolder { get; init; }

    public string Title { get; init; } = "";

    /// <summary>In pixels. Without one, the window is upright and as large as suits the monitor.</summary>
    public Vector2? WindowSize { get; init; }

    /// <summary>Draws without a display.</summary>
    public bool Headless { get; init; }

    /// <summary>Seconds that every frame counts, whatever it really took. Without it, frames follow the real time.</summary>
    public double? FixedFrameTime { get; init; }

    /// <summary>The system's time and zone.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;
}
