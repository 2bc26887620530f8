namespace Lanternloft.UI;

/// <summary>Lets a key click the <see cref="Clickable"/> beside it, whenever a pointer on its middle could.</summary>
public sealed partial class ClickOnKey : Component
{
    [TemplateField] Key[] _keys = [Key.Enter, Key.KeypadEnter, Key.Space];

    [InjectOptional] TouchManager? _touch;

    /// <summary>Clicks the button by code if a pointer on its middle could.</summary>
    public static void ClickIfReached(Clickable button, TouchManager? touch)
    {
        // The hit test knows of all that can be in the way: locks, veils and other popups.
        Vector3 middle = button.Node.ToWorld(new(button.Rect!.LocalRect.Center, 0));
        Vector2 point = CanvasUtils.ResolveCamera(button).WorldToScreen(middle);
        if (touch?.HitTest(point)?.target?.GetUp<Clickable>() == button) button.ProxyClick();
    }

    protected override void OnUpdate()
    {
        foreach (Key key in _keys)
        {
            if (!RawInput.KeyDown(key)) continue;

            if (SceneObject.Get<Clickable>() is { } button) ClickIfReached(button, _touch);
            return;
        }
    }
}
