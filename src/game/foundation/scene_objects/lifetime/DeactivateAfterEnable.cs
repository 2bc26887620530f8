using System.Collections;

namespace Lanternloft.Foundation;

/// <summary>Switches its object off some seconds after each enabling.</summary>
public sealed class DeactivateAfterEnable : Component
{
    [TemplateField] float _delay;

    protected override void OnEnable()
    {
        StopRoutines();
        StartRoutine(CountDown());
    }

    IEnumerator CountDown()
    {
        yield return RoutineWait.Seconds(_delay);
        SceneObject.SetActive(false);
    }
}
