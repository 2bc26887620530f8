namespace Lanternloft.Ads;

/// <summary>Ends an ad early, by a tap or by Escape. It reads the devices, since the game's input is locked.</summary>
public sealed class AdSkipKey : Component
{
    public bool WasPressed { get; private set; }

    protected override void OnUpdate()
    {
        WasPressed |= RawInput.BackPressed;
        for (int i = 0; i < RawInput.Contacts.Count; i++)
            WasPressed |= RawInput.Contacts[i] is { Phase: TouchPhase.Ended } lifted && Covers(lifted.Position);
    }

    bool Covers(Vector2 screenPoint) => SceneObject.GetUp<Canvas>()?.Camera is { } camera
        && camera.ScreenToLocalPoint(Rect!, screenPoint, out Vector2 point) && Rect!.LocalRect.Contains(point);
}
