using Lanternloft.GameRules;

namespace Lanternloft.Popups;

/// <summary>The live picture of a skin in the preview popup. It is inactive until it shows a skin.</summary>
public interface ISkinPreviewContent
{
    /// <summary>The skins that are prepared.</summary>
    IEnumerable<SkinKey> Held { get; }

    Task PrepareAsync(SkinKey skin, CancellationToken ct);

    /// <summary>Drops what was prepared, unless it is in sight.</summary>
    void Discard(SkinKey skin);

    /// <summary>The skin must be prepared.</summary>
    void Show(SkinKey skin);
}
