namespace Lanternloft.UI;

/// <summary>Plays a sound whenever it is enabled.</summary>
public sealed class PlaySfxOnLifecycleEvent : Component
{
    [TemplateField] SfxDef? _playOnEnable;

    protected override void OnEnable() => SfxPlayer.Play(_playOnEnable);
}
