using System.Runtime.CompilerServices;

namespace Lanternloft.Tests;

/// <summary>Sets the process up before the first test.</summary>
static class TestProcess
{
    [ModuleInitializer]
    internal static void Prepare()
    {
        DeviceCulture.SetAside();
        LogCapture.Listen();
    }
}
