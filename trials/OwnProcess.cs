using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Lanternloft.Trials;

/// <summary>A trial that kills a process starts its own program once more, in another role.</summary>
static class OwnProcess
{
    /// <summary>How the system reports a process that was killed.</summary>
    public static readonly int KilledCode = OperatingSystem.IsWindows() ? -1 : 128 + 9;

    public static ProcessStartInfo Role(ITrial trial, params string[] arguments)
    {
        string dotnet = Path.GetFullPath("../../../dotnet", RuntimeEnvironment.GetRuntimeDirectory());
        var start = new ProcessStartInfo(dotnet, [typeof(OwnProcess).Assembly.Location, "trial", trial.Name, .. arguments]);
        start.Environment["DOTNET_EnableDiagnostics"] = "0";   // a killed runtime would leave its pipes in the temporary folder
        return start;
    }
}
