namespace Lanternloft.World;

/// <summary>Stands beside a collider and hears the taps on it.</summary>
public interface ITapHandler
{
    void HandleOnTap();
}

/// <summary>Hears the taps on the world that hit nothing else.</summary>
public interface IWorldTapFallback
{
    void Tap(Vector2 worldPoint);
}

public sealed class TapHandler : Component, ITapHandler
{
    public event Action<SceneObject>? OnTap;

    public void HandleOnTap() => OnTap?.Invoke(SceneObject);
}
