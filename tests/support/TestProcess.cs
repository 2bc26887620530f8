using System.Runtime.CompilerServices;
using Lanternloft.Content;
using Lanternloft.Text;

namespace Lanternloft.Tests;

/// <summary>Sets the process up before the first test.</summary>
static class TestProcess
{
    [ModuleInitializer]
    internal static void Prepare()
    {
        DeviceCulture.SetAside();
        LogCapture.Listen();
        LangProvider.UseUnstored(Lang.English);
        TextVarResolver.SetMaster(new TextVarMaster());
    }
}
