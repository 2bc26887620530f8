namespace Lanternloft.Foundation;

public static class ComponentLifetime
{
    /// <summary>For after an await: a flow whose view went away ends as cancelled.</summary>
    public static void ThrowIfDestroyed(this Component component)
    {
        if (component.IsDestroyed) throw new OperationCanceledException("The component was destroyed under an await");
    }
}
