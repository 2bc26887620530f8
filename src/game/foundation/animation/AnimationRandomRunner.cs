using System.Collections;

namespace Lanternloft.Foundation;

/// <summary>Plays one random clip after another, each after a random pause.</summary>
public sealed class AnimationRandomRunner : Component
{
    [TemplateField] ClipPlayer _anim = null!;
    [TemplateField] Vector2 _delayRange;   // the shortest and the longest pause, in seconds

    protected override void OnEnable() => StartRoutine(Run());

    protected override void OnDisable()
    {
        StopRoutines();
        _anim.Stop();
    }

    IEnumerator Run()
    {
        while (true)
        {
            yield return RoutineWait.Seconds(Sampler.MinMax(_delayRange));
            _anim.PlayRandom();
            yield return _anim.PollWhilePlaying();
        }
    }
}
