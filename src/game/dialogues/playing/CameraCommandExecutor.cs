using Lanternloft.World;

namespace Lanternloft.Dialogues;

/// <summary>Lends the world's camera to a scene, and takes it back at the scene's end if the scene did not return it.</summary>
public sealed class CameraCommandExecutor(DiContainer di, Cameraman cameraman) : ICommandExecutor
{
    const float ApproachSec = 0.4f, LongestAnswerSec = 0.4f;

    readonly Dictionary<Cmd.CameraToken, CameraHold> _holds = [];

    public static float BackSec(CameraMove back, float fromOrthoSize, float toOrthoSize)
    {
        float seconds = MainTweenCameraHandler.ZoomSec(fromOrthoSize, toOrthoSize);
        return back == CameraMove.Answer ? MathF.Min(seconds, LongestAnswerSec) : seconds;
    }

    public bool CanExecute(ScenarioCommand? command) =>
        command is Cmd.CameraAcquireForFocus or Cmd.CameraAcquireForCat or Cmd.CameraRelease;

    public async Task<CommandControl> ExecuteAsync(ScenarioCommand command, CancellationToken ct)
    {
        switch (command)
        {
            case Cmd.CameraAcquireForFocus focus:
                Acquire(focus.Token, new(focus.Move, focus.Duration, CameraFraming.At(focus.Position, focus.Size)));
                break;
            case Cmd.CameraAcquireForCat cat:
                Vector2 head = di.Resolve<ICatFramer>().Frame(cat.CatType).Focus.AsVector2();
                Acquire(cat.Token, new(CameraMove.Answer, cat.Duration, CameraFraming.At(head, cat.Size)));
                await Wait.Seconds(ApproachSec, ct);
                break;
            case Cmd.CameraRelease release:
                Release(release);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(command), $"{command} is not for the camera.");
        }
        return default;
    }

    public void Cleanup()
    {
        foreach (CameraHold hold in _holds.Values) hold.Dispose();
        _holds.Clear();
    }

    // The new hold comes first, so that the camera is never without a driver in between.
    void Acquire(Cmd.CameraToken token, FramingCameraHandler handler)
    {
        CameraHold? old = _holds.GetValueOrDefault(token);
        _holds[token] = cameraman.Acquire(handler);
        old?.Dispose();
    }

    void Release(Cmd.CameraRelease release)
    {
        if (!_holds.Remove(release.Token, out CameraHold? hold)) L.E($"Released a camera token not held - token={release.Token}");
        else if (release.Back is { } back) HandBackHome(hold, back, release.BackSec);
        else hold.Dispose();
    }

    void HandBackHome(CameraHold hold, CameraMove back, float? backSec)
    {
        Camera camera = cameraman.Camera;
        float seconds = backSec ?? BackSec(back, camera.OrthographicSize, CameraSize.Home.Resolve(camera));
        FramingCameraHandler.HandBack(hold, back, seconds, new CameraFraming(X: 0, Size: CameraSize.Home));
    }
}
