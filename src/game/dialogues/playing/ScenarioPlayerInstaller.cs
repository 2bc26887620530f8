namespace Lanternloft.Dialogues;

public static class ScenarioPlayerInstaller
{
    /// <param name="registerCameraCommand">Whether the scope has a world to look at.</param>
    public static void InstallBindings(InstallScheme scheme, bool registerCameraCommand)
    {
        if (registerCameraCommand) scheme.Bind<ICommandExecutor, CameraCommandExecutor>(ScenarioPlayer.CameraCommandExecutorId);
        scheme.Bind<ScenarioPlayer>(disposable: true);
        scheme.Bind<DialogProvider>(disposable: true);
        scheme.Bind<TutorialStage>();
    }
}
