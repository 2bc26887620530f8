using System.Runtime.InteropServices;

namespace Lanternloft.Desktop;

/// <summary>Windows cuts a program that opens windows off from the terminal in which it was started.</summary>
static class ParentTerminal
{
    const int Parent = -1;

    /// <summary>Has what is printed from now on appear there, if there is one.</summary>
    public static void Join()
    {
        if (OperatingSystem.IsWindows()) AttachConsole(Parent);
    }

    [DllImport("kernel32")]
    static extern bool AttachConsole(int process);
}
