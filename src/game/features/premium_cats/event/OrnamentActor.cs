using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>One of the five ornaments on a premium cat's tree. A question mark stands for it until its task is done.</summary>
public sealed class OrnamentActor : Component
{
    const string Released = "Released";

    [TemplateField] Animator _animator = null!;

    [TemplateField] public OrnamentView View { get; private set; } = null!;
    [TemplateField] public LText QuestionMark { get; private set; } = null!;
    [TemplateField] public Node TooltipAnchor { get; private set; } = null!;

    public bool IsRevealed() => View.IsRevealed();

    public void SetVeiled(OrnamentAssetCatalog assetCatalog)
    {
        View.Veil(assetCatalog.HiddenColor);
        QuestionMark.color = assetCatalog.QuestionMarkColor;
        QuestionMark.SetGOActive(true);
    }

    public void SetRevealed()
    {
        View.Reveal();
        View.SetGOActive(true);
        QuestionMark.SetGOActive(false);
    }

    /// <summary>Lets it swing, as if a paw had let go of it.</summary>
    public void ForcePlayReleased() => _animator.Play(Released);

    /// <summary>How it hangs or stands, which is also how it is revealed.</summary>
    public OrnamentAnimType GetAnimType() =>
        Enum.TryParse(_animator.Graph?.Name, out OrnamentAnimType type) ? type : OrnamentAnimType.OrnamentA;
}

/// <summary>Named after the animator graphs: one hangs, one stands, and one is pinned to the tree.</summary>
public enum OrnamentAnimType { OrnamentA, OrnamentB, OrnamentC }

/// <summary>How the ornaments of one tree look while they are hidden, and how each of them sounds.</summary>
public sealed class OrnamentAssetCatalog : DataAsset
{
    [TemplateField] SfxDef?[] _sfxArr = [];

    [TemplateField] public Color32 HiddenColor { get; private set; }
    [TemplateField] public Color32 QuestionMarkColor { get; private set; }

    public SfxDef? GetSfx(PremiumCatTaskStage stage) => _sfxArr.ElementAtOrDefault(stage.Val());
    public void PlaySfx(PremiumCatTaskStage stage) => SfxPlayer.Play(GetSfx(stage));
}
