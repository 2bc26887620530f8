namespace Lanternloft.Foundation;

/// <summary>Gates code that is meant for authoring tools. The game never is one.</summary>
public static class Editing
{
    public static bool Yes(EngineObject? context) => false;

    public static bool No(EngineObject? context) => !Yes(context);
}
