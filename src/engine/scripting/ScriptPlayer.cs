namespace Lanternloft.Engine;

/// <summary>Runs the frames of a session with the steps of a script between them.</summary>
sealed class ScriptPlayer(InputScript script, HostSession session)
{
    readonly Queue<ScriptStep> _steps = new(script.Steps);
    int _frame;

    public bool HasEnded => _steps.Count == 0;

    public double Seconds => _frame * InputScript.FrameTime;

    public void RunFrame()
    {
        PlayDue(followsFrame: false);
        session.RunFrame(InputScript.FrameTime);
        PlayDue(followsFrame: true);
        _frame++;

        if (HasEnded && session.Window.IsHeadless) session.AskToQuit();
    }

    void PlayDue(bool followsFrame)
    {
        while (_steps.TryPeek(out ScriptStep step) && step.Frame == _frame && step.FollowsFrame == followsFrame)
            Guarded.Run(_steps.Dequeue().Play, session);
    }
}
