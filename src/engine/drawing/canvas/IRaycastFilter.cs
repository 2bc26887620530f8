namespace Lanternloft.Engine;

/// <summary>A component that can keep pointers from hitting its object and what lies below it.</summary>
public interface IRaycastFilter
{
    bool IsLocationValid(Vector2 screen, Camera? camera);
}
