using Lanternloft.Devtools;

namespace Lanternloft.Tests.Devtools;

static class CommandTyping
{
    /// <summary>Runs a command of the console in the stage's home, and gives its answer.</summary>
    public static string? Run(this HomeStage stage, string command, params string[] arguments) =>
        stage.Finish(DizirRunner.ForHome()!.RunAsync(DizirGroups.Find(command), arguments, confirmed: true)).Message;
}
