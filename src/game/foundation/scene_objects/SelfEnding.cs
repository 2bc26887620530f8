using System.Collections;

namespace Lanternloft.Foundation;

// Components that end their own object.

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

/// <summary>Keeps an effect from coming back when the screen around it is shown again.</summary>
public sealed class DeactivateWhenDisabled : Component
{
    protected override void OnDisable() => SceneObject.SetActive(false);
}

/// <summary>Destroys its object some seconds after it woke.</summary>
public sealed class DestroyAfterCreate : Component
{
    [TemplateField] float _delay;

    protected override void OnAwake() => SceneObject.Destroy(_delay);
}
