namespace Lanternloft.UI;

/// <summary>Clicks from code, past all locks and whatever lies on top.</summary>
public static class ForcedClick
{
    /// <summary>Presses, releases and clicks the handler's object. What a receiver throws is passed on.</summary>
    public static void ForceClick(Component handler)
    {
        var pointer = new UIPointerData();
        SceneObject target = handler.SceneObject;
        foreach (IUIPointerDown each in Enabled<IUIPointerDown>(target)) each.OnPointerDown(pointer);
        foreach (IUIPointerUp each in Enabled<IUIPointerUp>(target)) each.OnPointerUp(pointer);
        foreach (IUIPointerClick each in Enabled<IUIPointerClick>(target)) each.OnPointerClick(pointer);
    }

    public static List<T> Enabled<T>(SceneObject on) where T : class
    {
        List<T> found = [];
        on.GetAll(found);
        found.RemoveAll(each => each is Component { IsActive: false });
        return found;
    }
}
