namespace Lanternloft.Foundation;

/// <summary>Shortcuts for switching objects. "GO" in a name stands for the object that a component sits on.</summary>
public static class SceneObjectExtensions
{
    public static bool IsGOActiveSelf(this Component component) => component.SceneObject.ActiveSelf;

    /// <summary>Does nothing for a component that is missing or destroyed.</summary>
    public static void SetGOActive(this Component? component, bool isActive)
    {
        if (component.IsAlive()) component.SceneObject.SetActive(isActive);
    }

    public static void SetParentGOActive(this Component component, bool isActive) => component.GetParentGO().SetActive(isActive);

    /// <summary>Hands the flag back: <c>if (_badge.SetActiveAnd(count > 0)) ...</c></summary>
    public static bool SetActiveAnd(this SceneObject thing, bool isActive)
    {
        thing.SetActive(isActive);
        return isActive;
    }

    /// <summary>Restarts its effects and animators.</summary>
    public static void OffAndOn(this SceneObject thing)
    {
        thing.SetActive(false);
        thing.SetActive(true);
    }

    /// <inheritdoc cref="OffAndOn"/>
    public static void GOOffAndOn(this Component component) => component.SceneObject.OffAndOn();

    /// <summary>Restarts the object, or leaves it off.</summary>
    public static void GOOffAndSetActive(this Component component, bool isActive)
    {
        component.SceneObject.SetActive(false);
        component.SceneObject.SetActive(isActive);
    }

    public static void BehaviourOffAndOn(this Component component)
    {
        component.Enabled = false;
        component.Enabled = true;
    }

    public static T GetOrAddComponent<T>(this SceneObject owner) where T : Component, new() => owner.Get<T>() ?? owner.Add<T>();
}
