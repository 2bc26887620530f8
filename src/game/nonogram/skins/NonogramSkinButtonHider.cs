namespace Lanternloft.Nonogram;

/// <summary>Hides the skin button where skins cannot be changed, and lets it give way to the minimap of a zoomed board.</summary>
public sealed partial class NonogramSkinButtonHider : Component
{
    [TemplateField] CanvasGroup _group = null!;

    [Inject] NonogramContext _ctx;

    void DI_Constructor()
    {
        if (!_ctx.SkinAccessible) SceneObject.SetActive(false);
    }

    protected override void OnLateUpdate()
    {
        if (_ctx?.Board?.Zoom is not { } zoom) return;

        _group.Alpha = 1 - zoom.Minimap.Shown;
        _group.BlocksRaycasts = zoom.Minimap.Shown == 0;
    }
}
