namespace Lanternloft.World;

/// <summary>A scripted shot: eases the camera to a framing and keeps it there.</summary>
public sealed class FramingCameraHandler(CameraMove move, float sec, CameraFraming framing) : ICameraHandler
{
    Camera? _camera;
    CameraEase _ease;

    /// <summary>Raised once, when the move is complete.</summary>
    public event Action<FramingCameraHandler>? OnCompleteOneshot;

    /// <summary>Losing the camera counts as completing. Otherwise the move starts anew when it is given back.</summary>
    public bool AutoCompleteOnDisable { get; set; }

    public static FramingCameraHandler Cut(CameraFraming framing) => new(CameraMove.Answer, 0, framing);

    /// <summary>Takes the camera, and gives it back at the end of the move.</summary>
    public static FramingCameraHandler Play(Cameraman cameraman, CameraMove move, float sec, CameraFraming framing)
    {
        var handler = new FramingCameraHandler(move, sec, framing);
        CameraHold hold = cameraman.Acquire(handler);
        handler.OnCompleteOneshot += _ => hold.Dispose();
        return handler;
    }

    /// <summary>Ends a hold with a last move to the home's view, unless another has taken the camera meanwhile.</summary>
    /// <param name="exit">Without a height, the home has the camera rest near where it is.</param>
    public static void HandBack(CameraHold hold, CameraMove move, float sec, CameraFraming exit)
    {
        using (hold)
        {
            if (!hold.IsDriving) return;

            Cameraman cameraman = hold.Cameraman;
            float y = exit.Y ?? cameraman.HomeY(cameraman.Camera.Node.Position.Y);
            Play(cameraman, move, sec, exit with { Y = y }).AutoCompleteOnDisable = true;
        }
    }

    public void OnEnable(Camera camera)
    {
        _camera = camera;
        _ease.Start(camera, move, sec, framing.Resolve(camera));
    }

    public void OnDisable()
    {
        _camera = null;
        if (!AutoCompleteOnDisable || OnCompleteOneshot is null) return;

        _ease.SetDone();
        Complete();
    }

    public void Update(float dt)
    {
        if (_camera is null) return;

        _ease.Update(_camera, dt, framing.Resolve(_camera));
        if (_ease.IsDone) Complete();
    }

    void Complete()
    {
        Action<FramingCameraHandler>? callbacks = OnCompleteOneshot;
        OnCompleteOneshot = null;
        callbacks.InvokeEach(this);
    }
}
