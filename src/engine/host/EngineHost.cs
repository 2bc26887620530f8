namespace Lanternloft.Engine;

/// <summary>Runs the engine in a window, from start to quit.</summary>
public static class EngineHost
{
    public static HostOptions Options => throw new NotImplementedException();

    public static void Run(HostOptions options, Action loaded, string? bootTemplate) => throw new NotImplementedException();

    public static void Show(IHostLayer layer) => throw new NotImplementedException();

    public static void Hide(IHostLayer layer) => throw new NotImplementedException();

    public static void Relaunch() => throw new NotImplementedException();

    public static void Quit(Task? finish = null) => throw new NotImplementedException();
}
