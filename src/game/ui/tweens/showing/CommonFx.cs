namespace Lanternloft.UI;

/// <summary>Small effects that many screens share.</summary>
public static class CommonFx
{
    const float VanishSeconds = 0.15f;

    public static Tween PlayLockShake(Node target) => target.TweenPunchRotationZ(3, 0.6f, vibrato: 7, elasticity: 0.65f);

    /// <summary>The sound and feel of something that is locked.</summary>
    public static void FeelLockCling()
    {
        SfxPlayer.LoadAndPlay(Address.Sfx_Cling);
        Taptic.Notification(NotificationFeedback.Warning);
    }

    /// <summary>A copy of the target jumps; the target stays as it is.</summary>
    /// <inheritdoc cref="PlayJumpAndDestroyAsync(CanvasGroup, Node, float, float, float, Vector2, float)"/>
    public static Task PlayJumpWithCopyAsync(
        Component target, Node parent, Node destination, float jumpPower, float duration, float endScale,
        Vector2 offset = default, float delay = 0)
    {
        SceneObject copy = Obj.CopyInPlace(target.SceneObject, parent);
        copy.SetActive(true);
        return PlayJumpAndDestroyAsync(
            copy.GetOrAddComponent<CanvasGroup>(), destination, jumpPower, duration, endScale, offset, delay);
    }

    /// <summary>The target jumps to where the destination is after the delay, or was last seen, and vanishes there.</summary>
    /// <param name="jumpPower">The height of the arc in the world.</param>
    /// <param name="offset">In the destination's own units.</param>
    public static Task PlayJumpAndDestroyAsync(
        CanvasGroup target, Node destination, float jumpPower, float duration, float endScale,
        Vector2 offset = default, float delay = 0)
    {
        Vector2 lastSeen = target.Node.Position.AsVector2();
        return PlayJumpAndDestroyAsync(target, Look, jumpPower, duration, endScale, delay);

        Vector2 Look() => destination.IsAlive() ? lastSeen = destination.ToWorld(offset.To3()).AsVector2() : lastSeen;
    }

    /// <param name="destination">A point of the world. It is asked for at once, and again when the jump begins.</param>
    public static async Task PlayJumpAndDestroyAsync(
        CanvasGroup target, Func<Vector2> destination, float jumpPower, float duration, float endScale, float delay = 0)
    {
        destination();   // so that it can remember a place which will be gone by then
        SfxPlayer.Preload(Address.Sfx_Jump);
        await Wait.Seconds(delay, AppEvents.Quit);
        if (!target.IsAlive()) return;

        target.SceneObject.Destroy(duration);
        SfxPlayer.LoadAndPlay(Address.Sfx_Jump);
        target.Node.TweenJump(destination(), duration, jumpPower);
        target.Node.TweenScale(endScale, duration);
        target.TweenFade(0, VanishSeconds).SetDelay(duration - VanishSeconds);
        await Wait.Seconds(duration, AppEvents.Quit);
    }
}
