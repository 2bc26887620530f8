namespace Lanternloft.UI;

/// <summary>Lets a key click the <see cref="Clickable"/> beside it, whenever a pointer on its middle could.</summary>
public sealed partial class ClickOnKey : Component
{
    [TemplateField] Key[] _keys = [Key.Enter];

    [InjectOptional] TouchManager? _touch;

    protected override void OnUpdate()
    {
        foreach (Key key in _keys)
        {
            if (!RawInput.KeyDown(key)) continue;

            if (ButtonUnderMiddle() is { } button && button.SceneObject == SceneObject) button.ProxyClick();
            return;
        }
    }

    // The hit test knows of all that can be in the way: locks, veils and other popups.
    Clickable? ButtonUnderMiddle()
    {
        Vector3 middle = Node.ToWorld(new(Rect!.LocalRect.Center, 0));
        return _touch?.HitTest(CanvasUtils.ResolveCamera(this).WorldToScreen(middle))?.target?.GetUp<Clickable>();
    }
}
